export const languages = [
  { id: 1, name: 'Albanska' },
  { id: 3, name: 'Arabiska' },
  { id: 11, name: 'Dari' },
  { id: 15, name: 'Engelska' },
  { id: 40, name: 'Mandarin / Kinesiska' },
  { id: 48, name: 'Persiska' },
  { id: 49, name: 'Polska' },
  { id: 63, name: 'Somaliska' },
  { id: 72, name: 'Svenska' },
  { id: 78, name: 'Tigrinja' },
  { id: 82, name: 'Ukrainska' },
]

export const languageName = (id: number) => languages.find(language => language.id === id)!.name

export const tenants = [
  { id: 1, name: 'Vantorel Sweden', locale: 'sv', default_to_language_id: 72 },
  { id: 2, name: 'Vantorel Denmark', locale: 'da', default_to_language_id: 12 },
]
