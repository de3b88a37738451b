import { AccountStore, TokenStore } from '@/core/storage';
import { UserService } from './service';
import { session } from './testing/userSession';

beforeEach(() => AccountStore.logout(201));

test('registers a customer, but rejects an e-mail address that is already taken', async () => {
  const customer = {
    name: 'Nils',
    company_name: 'Nils AB',
    email: 'nils@example.com',
    password: 'x1',
    password_confirmation: 'x1',
    authorized: true,
  };
  await UserService.register(customer);
  expect(session.server.data.people.at(-1)).toMatchObject({ name: 'Nils', password: 'x1' });
  await expect(UserService.register(customer)).rejects.toMatchObject({
    message: 'The email has already been taken.',
  });
  expect(await TokenStore.getAllUserTokens()).toHaveLength(1);
});

test('registers a customer by a mailed link', async () => {
  await UserService.sendVerificationEmail({ email: 'nils@example.com', error: false });
  const verify_token = session.server.data.mails.at(-1)!.text.split('token=')[1];
  const { municipality_ids } = await UserService.verifyToken(verify_token);
  const companies = await Promise.all(
    (municipality_ids as { id: number }[]).map(({ id }) => UserService.getCompanies(id)),
  );
  const [company] = companies.flat();
  const [department] = await UserService.getDepartments(company.id);
  const customer = {
    name: 'Nils',
    password: 'x1',
    password_confirmation: 'x1',
    company_name: company.name,
    department_name: department.name,
    verify_token,
  };
  await UserService.createCustomer(customer);
  expect(session.server.data.people.at(-1)).toMatchObject({
    email: 'nils@example.com',
    customer_data: { department_id: department.id },
  });
  expect(session.requests().filter(({ headers }) => headers.authorization)).toEqual([]);
  // If the first response was lost, a retry shows this message, so that the user knows that the
  // account exists.
  await expect(UserService.createCustomer(customer)).rejects.toMatchObject({
    message: 'The email has already been taken.',
  });
});

test('escapes the token of an e-mailed registration link in the request URL', async () => {
  await expect(UserService.verifyToken('../settings?a')).rejects.toMatchObject({ status: 404 });
  expect(session.requestLines()).toEqual(['GET /core/verify/..%2Fsettings%3Fa']);
});
