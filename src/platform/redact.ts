const SECRET_FIELD = /authorization|cookie|headers|password|query|secret|token/i;

/** Deeper records are cut: they may lead back to themselves. */
const DEPTH = 10;

/** Browsers' reports name what was pressed by its label: a row by all that it says. */
const LABEL = /\[(alt|aria-label|title)="[^]*?"\]/g;

function cleanText(text: string): string {
  return text
    .replace(/\b(bearer|basic)\s+[\w.~+/=-]+/gi, '$1 …')
    .replace(/(\/[^\s?"']*)\?[^\s"']+/g, '$1')
    .replace(/(login-as|password\/reset|verify)\/[^\s/?"']+/g, '$1/…')
    .replace(/\btel:[^\s"']+/gi, 'tel:…')
    .replace(LABEL, '');
}

/** A copy without tokens, passwords, request headers, phone numbers, labels and the queries of addresses. */
export function redact<Value>(value: Value, depth = DEPTH): Value {
  if (typeof value === 'string') return cleanText(value) as Value;
  if (typeof value !== 'object' || value === null) return value;
  if (depth === 0) return '…' as Value;
  if (Array.isArray(value)) return value.map((item) => redact(item, depth - 1)) as Value;
  return Object.fromEntries(
    Object.entries(value)
      .filter(([name]) => !SECRET_FIELD.test(name))
      .map(([name, field]) => [name, redact(field, depth - 1)]),
  ) as Value;
}
