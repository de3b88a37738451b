/** A local file's name from ids and types that come from outside: it never leaves its folder. */
export const safeName = (name: string) => name.replace(/[^\w.+-]/g, '').replace(/\.{2,}/g, '.');

/** "pdf" of "application/pdf; charset=binary". */
export const extensionOfType = (contentType = '') => {
  const [kind, subtype = kind] = contentType.split(';')[0].split('/');
  return safeName(subtype);
};
