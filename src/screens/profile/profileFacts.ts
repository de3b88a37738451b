/*
 * Turns the user's record into labelled rows for display. It first builds each row once under a
 * short name, with `false` in place of a row that doesn't apply. It then lists the rows in the
 * order of the brand and drops the `false` ones, so a new row must be added to both orders to
 * appear in both brands.
 */
import { Config } from '@/core/config';
import { hasFields } from '@/core/hasFields';
import { get } from '@/i18n';
import { shownLanguage } from '@/store/languages/service';
import type { User } from '@/store/user/records';
import type { UserState } from '@/store/user/slice';

export type Fact = { label: string; value: string; iconName: string };

/**
 * Null and undefined become an empty string, while a number such as 0 is kept as "0".
 */
const fact = (label: string, value: unknown, iconName: string): Fact => ({
  label,
  value: String(value ?? ''),
  iconName,
});

/**
 * Duplicates are removed after the names are translated, and the first occurrence keeps its place:
 * Dari, null, Farsi, Dari gives "Dari, Farsi".
 */
const languageNames = (languages: User['languages']) => {
  const names = (languages ?? []).filter(hasFields).map(({ name }) => shownLanguage(name));
  return [...new Set(names)].join(', ');
};

/** The rows of the profile. Their order depends on the brand. */
export function profileFacts({
  userDetails,
  isCustomer,
  isTranslator,
}: Pick<UserState, 'userDetails' | 'isCustomer' | 'isTranslator'>): Fact[] {
  if (!userDetails) return [];
  const isZeb = Config.ENV === 'ZEBAPP';
  const { dob, username, languages, customer_data, translator_data } = userDetails;
  // The customer role is checked first, so it wins if both flags are set. With neither, both
  // addresses are undefined and their rows drop out.
  const [address, address2] = isCustomer
    ? [customer_data?.address, customer_data?.address_2]
    : isTranslator
      ? [translator_data?.address, translator_data?.address2]
      : [];

  const idLabel = get(isCustomer ? 'CUSTOMER_ID' : 'INTERPRETER_ID');
  const numberLabel = get(isCustomer || isZeb ? 'ORG_NUMBER' : 'PERSON_NUMBER');
  const none = get('NONE');
  // An empty number, phone or mobile shows NONE because of `||`, but an empty username still gets
  // a row, since only null and undefined hide it.
  const facts = {
    name: fact(get('NAME'), userDetails.name, 'person'),
    id: fact(idLabel, userDetails.id, 'book'),
    number: fact(numberLabel, dob || none, 'create'),
    email: fact(get('EMAIL'), userDetails.email, 'mail'),
    username: username != null && fact(get('USERNAME'), username, 'person'),
    phone: fact(get('PHONE'), userDetails.phone || none, 'call'),
    mobile: fact(get('MOBILE'), userDetails.mobile || none, 'phone-portrait'),
    address: !!address && fact(get('ADDRESS'), address, 'pin'),
    address2: !!address2 && fact(`${get('ADDRESS')} 2`, address2, 'pin'),
    languages: isTranslator && fact(get('LANGUAGE'), languageNames(languages), 'book'),
  };
  const defaultOrder = [
    facts.id,
    facts.name,
    facts.username,
    facts.number,
    facts.email,
    facts.phone,
    facts.mobile,
    facts.address,
    facts.address2,
    facts.languages,
  ];
  const zebOrder = [
    facts.name,
    facts.id,
    facts.number,
    facts.languages,
    facts.email,
    facts.username,
    isCustomer && facts.phone,
    facts.mobile,
    facts.address,
    facts.address2,
  ];
  // Removes exactly `false`. That is why the addresses are tested with `!!`: an empty string would
  // pass this filter.
  return (isZeb ? zebOrder : defaultOrder).filter((each) => each !== false);
}
