/*
 * Checks that documents are registered with the right files, and that a retry neither loses nor
 * doubles any.
 */
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { mockDevice } from '@/platform/testing/mockDevice';
import { UserService } from './service';
import { session } from './testing/userSession';

/**
 * Each file contains its own name, so a mixed-up key shows as an unequal pair.
 */
const createDocuments = () =>
  ['a', 'b', 'c'].map((fileName, index) => {
    const fileURL = `${mockDevice.documents}/${fileName}.txt`;
    writeFileSync(fileURLToPath(fileURL), fileName);
    return { fileURL, fileType: 'text/plain', fileName, type: String(index) };
  });

test('registers each document with the key of its own uploaded file', async () => {
  await UserService.uploadDocuments(createDocuments());
  const sent = session.server
    .requests(/POST .*\/files/)
    .map(({ body }) => body as Record<string, string>);
  const contents = sent.map(({ name, key }) => [
    name,
    String(session.server.data.files.find(({ uuid }) => uuid === key)?.content),
  ]);
  // Sorted because the requests run at the same time and may arrive in any order.
  expect(contents.sort()).toEqual([
    ['a', 'a'],
    ['b', 'b'],
    ['c', 'c'],
  ]);
  const documents: any[] = await UserService.getTranslatorDocuments();
  await UserService.deleteTranslatorDocument(documents[0]);
  expect(await UserService.getTranslatorDocuments()).toHaveLength(2);
});

test('uploads only the failed documents again on a retry', async () => {
  // Both calls must get the same objects, because the service remembers accepted documents by
  // identity.
  const documents = createDocuments();
  session.server.fail(/POST .*\/files/, 500, {}, 1);
  await expect(UserService.uploadDocuments(documents)).rejects.toMatchObject({ status: 500 });
  await UserService.uploadDocuments(documents);
  // Two from the first call and one from the second; sending all again would give five.
  expect(await UserService.getTranslatorDocuments()).toHaveLength(3);
});
