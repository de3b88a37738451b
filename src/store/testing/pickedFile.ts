import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { mockDevice } from '@/platform/testing/mockDevice';

/** A file that the user has picked on the device. */
export const pickedFile = (name: string, type: string) => {
  const uri = `${mockDevice.documents}/${name}`;
  writeFileSync(fileURLToPath(uri), name);
  return { uri, type, name };
};
