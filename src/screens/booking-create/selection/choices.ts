export type Choice = { id: string | number; name: string | number | Group };

/** Choices under a title: its fields are the choices, and `title` is one of them, too. */
export type Group = { title: string; [id: string]: string };

/** What a list of choices shows, one under the other. */
export type ChoiceLine = { choice: Choice; text: string; kind: 'choice' | 'heading' | 'member' };

const isGroup = (name: Choice['name']): name is Group =>
  typeof name === 'object' && name !== null && Object.keys(name).length > 0;

/** Takes a list, or a record of names by their ids. */
export const listOf = (choices: readonly Choice[] | Record<string, string>): readonly Choice[] =>
  Array.isArray(choices)
    ? (choices as Choice[])
    : Object.entries(choices as Record<string, string>).map(([id, name]) => ({ id, name }));

export const linesOf = (choices: readonly Choice[], text: string): ChoiceLine[] =>
  choices.flatMap((choice): ChoiceLine[] => {
    const { name } = choice;
    if (!isGroup(name))
      return String(name ?? '').includes(text)
        ? [{ choice, text: String(name ?? ''), kind: 'choice' }]
        : [];
    if (text) return [];
    const members = Object.entries(name).filter(([, value]) => value !== 'title');
    return [
      { choice, text: name.title, kind: 'heading' },
      ...members.map(([key, value]): ChoiceLine => {
        const member = { id: key === 'title' ? value : key, name: value };
        return { choice: member, text: value, kind: 'member' };
      }),
    ];
  });
