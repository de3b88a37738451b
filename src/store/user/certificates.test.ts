import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { mockDevice } from '@/platform/testing/mockDevice';
import { UserService } from './service';
import { session } from './testing/userSession';

const textOf = (path: string) => readFileSync(fileURLToPath(path), 'latin1');

test.each([
  ['government-pdf', 'Certificate Government .pdf'],
  ['private-pdf', 'Certificate Insurance.pdf'],
  ['../certificate_for_insurance_request', '.certificate_for_insurance_request.pdf'],
  ['', 'VTCertificate.pdf'],
  ['working_with_vt_request', 'Working with VT.pdf'],
])('saves a certificate of type "%s" as "%s"', async (type, name) => {
  const request = { type, translator_id: 201, translator_name: 'A & B', dob: null };
  const path = (await UserService.requestCertificate(request)) as string;
  expect(path).toBe(`${mockDevice.documents}/${name}`);
  expect(textOf(path)).toMatch(/^%PDF/);
  if (type === 'working_with_vt_request')
    expect(session.requests()[0].query).toMatchObject({
      admin_name: 'Vantorel ',
      name: 'A & B',
      dob: '',
    });
});

test.each(['working_with_vt_request', 'private-pdf'])(
  'shows the server’s error about a certificate of type "%s"',
  async (type) => {
    session.server.respond('certificate', { status: 'error', message: 'Not ready' });
    const request = UserService.requestCertificate({ type, translator_id: 201 });
    await expect(request).rejects.toMatchObject({ message: 'Not ready' });
  },
);

test('requests an export of personal data without saving a file', async () => {
  const request = { type: 'gdpr_export_request', translator_id: 201, name: 'Samira' };
  expect(await UserService.requestCertificate(request)).toMatchObject({ status: 'success' });
  expect(session.requests()[0]).toMatchObject({
    path: '/api/v3/core/export-gdpr-data/201',
    body: { translator_id: 201, name: 'Samira' },
  });
});
