/*
 * Creates the two PDF files of the seed data, whose `key`, such as `files/kallelse`, other records
 * store as their `path`.
 */
import type { StoredFile } from '../data.ts';
import { createPdf } from '../pdf.ts';

const document = (name: string, text: string): StoredFile => ({
  uuid: name,
  key: `files/${name}`,
  type: 'application/pdf',
  content: createPdf(text),
});

export const letterFile = document('kallelse', 'Kallelse till uppföljning');
export const reportFile = document('avvikelse', 'Avvikelserapport');

export const seedFiles = () => [letterFile, reportFile];
