const office = 'application/vnd.openxmlformats-officedocument';

const TYPES: Record<string, string> = {
  doc: 'application/msword',
  docx: `${office}.wordprocessingml.document`,
  gif: 'image/gif',
  jpeg: 'image/jpeg',
  jpg: 'image/jpeg',
  odt: 'application/vnd.oasis.opendocument.text',
  pdf: 'application/pdf',
  png: 'image/png',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: `${office}.presentationml.presentation`,
  txt: 'text/plain',
  webp: 'image/webp',
  xls: 'application/vnd.ms-excel',
  xlsx: `${office}.spreadsheetml.sheet`,
};

export const typeOf = (path: string): string | undefined =>
  TYPES[path.slice(path.lastIndexOf('.') + 1).toLowerCase()];

/**
 * The usual extension for a MIME subtype: "txt" for "plain". Most viewers rely on the extension.
 */
export const extensionFor = (subtype: string): string | undefined =>
  Object.keys(TYPES).find((extension) => TYPES[extension].endsWith(`/${subtype}`));
