// What a request may carry. Whatever the contract of a path doesn't know is refused by its name, so that a
// misspelt field or filter of the app fails here and not in front of a user.

export interface RequestSchema {
  /** Who may ask: a signed-in person (the rule), the app itself as well, the inbox key's holder, or anybody. */
  who?: 'person' | 'app' | 'inbox' | 'anybody';
  /** Plain query keys such as "all" and "page". */
  query?: readonly string[];
  filter?: readonly string[];
  /** Record types whose fields may be chosen, as in "fields[users]=id,name". */
  fields?: readonly string[];
  include?: readonly string[];
  append?: readonly string[];
  sort?: readonly string[];
  /** The known body fields; "any" for a record that is kept as it comes. */
  body?: readonly string[] | 'any';
  required?: readonly string[];
}

export interface Query {
  plain: Record<string, string>;
  filter: Record<string, string>;
  fields: Record<string, string[]>;
  include: string[];
  append: string[];
  sort: string[];
}

export class HttpError extends Error {
  status: number;
  body: unknown;

  constructor(status: number, message: string, body?: unknown) {
    super(message);
    this.status = status;
    this.body = body ?? { status: 'error', message };
  }
}

/** A refusal with reasons for the user, in the form in which the back-end explains itself. */
export const rejection = (texts: string[], keys: string[] = []) =>
  new HttpError(422, texts.join(', '), {
    status: 'error',
    data: { reasons: texts, reason_keys: keys },
  });

const list = (text: string) =>
  text
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean);

function checkAll(kind: string, asked: string[], known: readonly string[] = []) {
  for (const name of asked) {
    if (!known.includes(name)) throw new HttpError(422, `Unknown ${kind} "${name}"`);
  }
}

export function readQuery(search: string, schema: RequestSchema): Query {
  const query: Query = { plain: {}, filter: {}, fields: {}, include: [], append: [], sort: [] };

  for (const [key, raw] of new URLSearchParams(search)) {
    const value = raw.trim();
    // What JavaScript makes of a value that isn't there would find nothing, and nobody would wonder.
    if (/\b(undefined|NaN)\b/.test(value)) throw new HttpError(422, `"${key}" is "${value}"`);
    const [, group, name] = /^(filter|fields)\[(.*)\]$/.exec(key) ?? [];
    if (group === 'filter') query.filter[name] = value;
    else if (group === 'fields') query.fields[name] = list(value);
    else if (key === 'include' || key === 'append' || key === 'sort') query[key] = list(value);
    else query.plain[key] = value;
  }

  checkAll('query key', Object.keys(query.plain), schema.query);
  checkAll('filter', Object.keys(query.filter), schema.filter);
  checkAll('record type in fields', Object.keys(query.fields), schema.fields);
  checkAll('include', query.include, schema.include);
  checkAll('append', query.append, schema.append);
  checkAll(
    'sort',
    query.sort.map((name) => name.replace(/^-/, '')),
    schema.sort,
  );
  return query;
}

export function checkBody(body: Record<string, unknown>, schema: RequestSchema) {
  if (schema.body !== 'any') checkAll('body field', Object.keys(body), schema.body);
  for (const name of schema.required ?? []) {
    if (body[name] === undefined || body[name] === null || body[name] === '') {
      throw new HttpError(422, `Missing body field "${name}"`);
    }
  }
}
