import { HttpError } from './errors.ts';

// Defines which parameters and fields a request may have. Others are rejected with an error that
// names them, so that tests find misspelt names.

export interface RequestSchema {
  /**
   * By default, only signed-in users can send the request. "app" also accepts the app's own token,
   * and "inbox" requires the inbox key.
   */
  access?: 'app' | 'inbox' | 'public';
  /** The allowed plain parameters, such as "all" and "page". */
  query?: readonly string[];
  filter?: readonly string[];
  /** Record types whose fields can be selected, as in "fields[users]=id,name". */
  fields?: readonly string[];
  include?: readonly string[];
  append?: readonly string[];
  sort?: readonly string[];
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

const splitList = (text: string) =>
  text
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean);

function checkNames(kind: string, asked: string[], known: readonly string[] = []) {
  for (const name of asked) {
    if (!known.includes(name)) throw new HttpError(422, `Unknown ${kind} "${name}"`);
  }
}

export function readQuery(search: string, schema: RequestSchema): Query {
  const query: Query = { plain: {}, filter: {}, fields: {}, include: [], append: [], sort: [] };

  for (const [key, raw] of new URLSearchParams(search)) {
    const value = raw.trim();
    // Reject `undefined` and `NaN` in queries. Otherwise the server would return an empty list,
    // which hides the mistake in the app.
    if (/\b(undefined|NaN)\b/.test(value)) throw new HttpError(422, `"${key}" is "${value}"`);
    const [, group, name] = /^(filter|fields)\[(.*)\]$/.exec(key) ?? [];
    if (group === 'filter') query.filter[name] = value;
    else if (group === 'fields') query.fields[name] = splitList(value);
    else if (key === 'include' || key === 'append' || key === 'sort') query[key] = splitList(value);
    else query.plain[key] = value;
  }

  checkNames('query key', Object.keys(query.plain), schema.query);
  checkNames('filter', Object.keys(query.filter), schema.filter);
  checkNames('record type in fields', Object.keys(query.fields), schema.fields);
  checkNames('include', query.include, schema.include);
  checkNames('append', query.append, schema.append);
  checkNames(
    'sort',
    query.sort.map((name) => name.replace(/^-/, '')),
    schema.sort,
  );
  return query;
}

export function checkBody(body: Record<string, unknown>, schema: RequestSchema) {
  if (schema.body !== 'any') checkNames('body field', Object.keys(body), schema.body);
  for (const name of schema.required ?? []) {
    if (body[name] === undefined || body[name] === null || body[name] === '') {
      throw new HttpError(422, `Missing body field "${name}"`);
    }
  }
}
