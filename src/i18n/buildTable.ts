/** A flat record from key to text. */
export type Table = Readonly<Record<string, string>>;

/** The edition's settings: names in capitals, a text or nothing. */
export type Settings = Readonly<Record<string, string | undefined>>;

const OPTIONAL_PIECE = /\[\[(.*?)\]\]/gs;
const SETTING = /\{\{([A-Z][A-Z0-9_]*)\}\}/g;
const ADDRESS_SIDE = /^(.+)_(USER|DOMAIN)$/;

/**
 * Puts the edition's settings into the texts of one language. What stays open
 * afterwards, such as `{{number}}`, is filled at each lookup.
 */
export function buildTable(texts: Table, settings: Settings, language: string): Table {
  const code = language.toUpperCase();

  const setting = (name: string): string => {
    const value = settings[`${name}_${code}`] || settings[name];
    if (value) return value;
    // Addresses are shown with their at sign spelled out, so a text may name either side.
    const [, address, side] = ADDRESS_SIDE.exec(name) ?? [];
    if (!address) return '';
    const [user = '', domain = ''] = setting(address).split('@');
    return side === 'USER' ? user : domain;
  };

  const complete = (piece: string) =>
    [...piece.matchAll(SETTING)].every(([, name = '']) => setting(name));

  const fill = (text: string) =>
    text
      .replace(OPTIONAL_PIECE, (_, piece: string) => (complete(piece) ? piece : ''))
      .replace(SETTING, (_, name: string) => setting(name));

  // Few texts name a setting, and the app waits for this at every start.
  const table = { ...texts };
  for (const key in table) if (table[key].includes('{{')) table[key] = fill(table[key]);
  return table;
}
