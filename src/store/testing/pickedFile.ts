/*
 * Writes a real file into the mock device's documents and describes it by uri, type and name.
 */
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { mockDevice } from '@/platform/testing/mockDevice';

export const pickedFile = (name: string, type: string) => {
  const uri = `${mockDevice.documents}/${name}`;
  writeFileSync(fileURLToPath(uri), name);
  return { uri, type, name };
};
