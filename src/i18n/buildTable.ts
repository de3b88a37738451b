export type Table = Readonly<Record<string, string>>;

export type Settings = Readonly<Record<string, string | undefined>>;

const OPTIONAL_PART = /\[\[(.*?)\]\]/gs;
const SETTING = /\{\{([A-Z][A-Z0-9_]*)\}\}/g;
const EMAIL_PART = /^(.+)_(USER|DOMAIN)$/;

/**
 * Fills the settings of the brand into the texts of a language. Placeholders such as `{{number}}`
 * stay: they are filled at each lookup.
 */
export function buildTable(texts: Table, settings: Settings, language: string): Table {
  const code = language.toUpperCase();

  const setting = (name: string): string => {
    const value = settings[`${name}_${code}`] || settings[name];
    if (value) return value;
    // Texts can show an e-mail address without its at sign: `{{SUPPORT_EMAIL_USER}}` and
    // `{{SUPPORT_EMAIL_DOMAIN}}` are its two parts.
    const [, emailSetting, part] = EMAIL_PART.exec(name) ?? [];
    if (!emailSetting) return '';
    const [user = '', domain = ''] = setting(emailSetting).split('@');
    return part === 'USER' ? user : domain;
  };

  const hasSettings = (part: string) =>
    [...part.matchAll(SETTING)].every(([, name = '']) => setting(name));

  const fill = (text: string) =>
    text
      .replace(OPTIONAL_PART, (_, part: string) => (hasSettings(part) ? part : ''))
      .replace(SETTING, (_, name: string) => setting(name));

  // Skip texts without placeholders: they are the majority, and this runs at every start of the
  // app.
  const table = { ...texts };
  for (const key in table) if (table[key].includes('{{')) table[key] = fill(table[key]);
  return table;
}
