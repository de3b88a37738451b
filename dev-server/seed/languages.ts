/**
 * Provides the list of languages: a few with fixed ids, and many more whose Swedish names come
 * from `Intl.DisplayNames`. `createLanguages` turns the codes into names, drops those already
 * known, numbers the rest from 301 and sorts everything by name. The fixed ids stay below 301, so
 * the two ranges don't meet.
 */
interface Language {
  id: number;
  name: string;
  /**
   * 1 or 0, not a boolean. Latin is the one language with 0.
   */
  active: number;
  countries: string[];
}

/** Ids of the languages that other files refer to by name. */
export const [ARABIC, DARI, ENGLISH, POLISH, SOMALI, SWEDISH] = [3, 11, 15, 51, 66, 72];

/** Languages that the test users speak, and a few more. Tests refer to their ids. */
// oxfmt-ignore
const known: Language[] = [
  { id: 1, name: 'Albanska', active: 1, countries: ['AL', 'XK'] },
  { id: ARABIC, name: 'Arabiska', active: 1, countries: ['SY', 'IQ', 'EG', 'MA'] },
  { id: DARI, name: 'Dari', active: 1, countries: ['AF'] },
  { id: ENGLISH, name: 'Engelska', active: 1, countries: ['GB', 'US'] },
  { id: 40, name: 'Mandarin / Kinesiska', active: 1, countries: ['CN', 'TW'] },
  { id: 49, name: 'Persiska', active: 1, countries: ['IR'] },
  { id: POLISH, name: 'Polska', active: 1, countries: ['PL'] },
  { id: SOMALI, name: 'Somaliska', active: 1, countries: ['SO', 'DJ'] },
  { id: SWEDISH, name: 'Svenska', active: 1, countries: ['SE', 'FI'] },
  { id: 78, name: 'Tigrinja', active: 1, countries: ['ER', 'ET'] },
  { id: 82, name: 'Ukrainska', active: 1, countries: ['UA'] },
  { id: 99, name: 'Latin', active: 0, countries: [] },
];

/**
 * The order matters for ids, as generated languages are numbered in this order. A code added in
 * the middle shifts the ids after it.
 */
const codes = `
  aa ab ace ach ada af ak am an ar arn as asa ast av awa ay az ba bal ban bas be bej bem bez bg bho
  bi bik bin bm bn bo br brx bs bug byv ca ceb cgg ch chk chm cho chr chy ckb co cr crh cs cv cy da
  dak dar de din dje doi dsb dua dv dyo dyu dz ee efi el eo es et eu ewo fa fan fat ff fi fil fj fo
  fon fr frr fur fy ga gaa gag gan gay gba gd gil gl gn gom gor gu guz gv ha hak haw he hi hil hmn
  ho hr hsb ht hu hup hy hz iba ibb id ig ii ilo inh is it iu ja jv ka kaa kab kac kaj kam kbd kea
  kg kha ki kj kk kl kln km kmb kn ko kok kpe kr krc krl kru ks ksh ku kum kv kw ky lad lag lb lez
  lg li ln lo loz lt lua lun luo lus luy lv mad mag mai mak mas mdf men mer mfe mg mh mi min mk ml
  mn mni moh mos mr ms mt mus mwl my myv mzn na nap nb ne new ng niu nn nog nr nso nv ny nyn oc om
  or os pa pag pam pap pau pcm ps pt qu rap rar rm rn ro rof rom ru rup rw sa sad sah saq sat sba sc
  scn sco sd se seh ses sg shi shn si sk sl sm sma smj smn sms sn snk sq sr srn ss st su suk sw syr
  ta te tem teo ter tet tg th ti tig tiv tk tl tn to tpi tr ts tt tum tvl tw ty tyv udm ug uk umb ur
  uz vai ve vi vun wa wae wal war wo xal xh xog yao yap yi yo yue za zap zgh zu zun zza`;

/** About 300 languages, as on the real server. */
export function createLanguages(): Language[] {
  const names = new Intl.DisplayNames('sv', { type: 'language' });
  const taken = new Set(known.map(({ name }) => name));
  // Swedish writes language names in lower case, so the first letter is raised before the
  // comparison: `ar` gives `arabiska`, then `Arabiska`, which is taken and drops out.
  const others = codes
    .trim()
    .split(/\s+/)
    .map((code) => names.of(code)!.replace(/^./, (letter) => letter.toUpperCase()))
    .filter((name) => !taken.has(name));
  // The set removes names that two codes share, before ids are given out. Sorting comes last and
  // uses Swedish rules, which put Å, Ä and Ö after Z.
  return [
    ...known,
    ...[...new Set(others)].map((name, index) => ({
      id: 301 + index,
      name,
      active: 1,
      countries: [],
    })),
  ].toSorted((a, b) => a.name.localeCompare(b.name, 'sv'));
}
