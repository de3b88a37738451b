const SECRET_FIELD = /authorization|cookie|headers|password|query|secret|token/i;

/** The depth to which objects are copied. Deeper levels are removed, as objects can be circular. */
const MAX_DEPTH = 10;

/** Sentry describes a pressed element by its label, which can contain personal data. */
const LABEL = /\[(alt|aria-label|title)="[^]*?"\]/g;

function redactText(text: string): string {
  return text
    .replace(/\b(bearer|basic)\s+[\w.~+/=-]+/gi, '$1 …')
    .replace(/(\/[^\s?"']*)\?[^\s"']+/g, '$1')
    .replace(/(login-as|password\/reset|verify)\/[^\s/?"']+/g, '$1/…')
    .replace(/\btel:[^\s"']+/gi, 'tel:…')
    .replace(LABEL, '');
}

/**
 * Returns a copy without tokens, passwords, request headers, phone numbers, URL queries and the
 * labels of pressed elements.
 */
export function redact<Value>(value: Value, depth = MAX_DEPTH): Value {
  if (typeof value === 'string') return redactText(value) as Value;
  if (typeof value !== 'object' || value === null) return value;
  if (depth === 0) return '…' as Value;
  if (Array.isArray(value)) return value.map((item) => redact(item, depth - 1)) as Value;
  return Object.fromEntries(
    Object.entries(value)
      .filter(([name]) => !SECRET_FIELD.test(name))
      .map(([name, field]) => [name, redact(field, depth - 1)]),
  ) as Value;
}
