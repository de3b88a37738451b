import { existsSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { FileTransferService } from '@/core/http/fileTransfer';
import { SESSION_ENDED } from '@/core/http/serviceError';
import { clearDocumentCache } from '@/platform/files';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../testing/session';
import { UserService } from './service';
import { session } from './testing/userSession';

const isMissing = (name: string) => !existsSync(fileURLToPath(`${mockDevice.documents}/${name}`));
const addFile = (type: string, text: string) => {
  const uuid = `file-${session.server.data.files.length}`;
  session.server.data.files.push({ uuid, key: uuid, type, content: Buffer.from(text) });
  return uuid;
};

test("doesn't save uploaded files for the next user when the account changes meanwhile", async () => {
  const [uri, type] = [`${mockDevice.documents}/passport.txt`, 'text/plain'];
  writeFileSync(fileURLToPath(uri), 'Samira');
  const release = session.server.hold('PUT');
  const ends = Promise.allSettled([
    UserService.uploadDocuments([
      { fileURL: uri, fileType: type, fileName: 'passport', type: '1' },
    ]),
    UserService.uploadBadge({ uri, type, fileName: 'me', width: 1, height: 1 }),
  ]);
  await until(() => session.server.requests('PUT').length === 2);
  await session.storeAccount(202);
  release();
  expect(await ends).toEqual(Array(2).fill({ status: 'rejected', reason: SESSION_ENDED }));
  expect(session.server.requests(/POST .*\/(files|photo)/)).toEqual([]);
});

test('stores no downloaded file when the account changes during the download', async () => {
  const key = addFile('text/plain', 'Samira');
  const { id } = session.server.data.payrolls.find(({ user_id }) => user_id === 201)!;
  await clearDocumentCache();
  const downloads = /GET .*(\/download|\/file\/|-certificate|\/storage\/file-)/;
  const release = session.server.hold(downloads);
  const ends = Promise.allSettled([
    UserService.downloadPayroll({ id }),
    UserService.getSendBoxAttachment(key),
    UserService.requestCertificate({ type: 'private-pdf', translator_id: 201 }),
    FileTransferService.download({ path: key }),
  ]);
  await until(() => session.server.requests(downloads).length === 4);
  await session.storeAccount(202);
  release();
  expect(await ends).toEqual(Array(4).fill({ status: 'rejected', reason: SESSION_ENDED }));
  expect(isMissing('')).toBe(true);
});

test("doesn't retry a failed change with the next account's token", async () => {
  const change = /^PUT .*\/core\/users\/profile/;
  const release = session.server.hold(change);
  session.server.dropResponses(change);
  const end = UserService.settings({ translator_data: { address: 'Linnégatan 1' } });
  await until(() => session.server.requests(change).length);
  await session.storeAccount(202);
  release();
  await expect(end).rejects.toMatchObject({ status: 0 });
  expect(session.server.requests(change).map(({ headers }) => headers.authorization)).toEqual([
    'Bearer token-201',
  ]);
});
