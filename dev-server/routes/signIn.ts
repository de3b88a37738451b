/*
 * Tells the app how to reach a tenant, issues access tokens and resets forgotten passwords. The
 * tenant route returns the client id and the UUID that the token route then demands. Access tokens
 * go into `data.tokens`, which maps them to a person's id or to 'app'. Reset tokens go into
 * `data.links`, which registration shares.
 */
import { randomBytes } from 'node:crypto';
import { ensurePasswordsMatch } from '../accounts.ts';
import type { Api } from '../api.ts';
import { HttpError, rejection } from '../errors.ts';
import { GRANT_TYPE, TENANT_ID } from '../settings.ts';

const CLIENT_ID = 'vantorel-app';
/**
 * What the token route expects as `tenant`. It isn't interchangeable with `TENANT_ID`, which the
 * path of the tenant route contains.
 */
const TENANT_UUID = '6f0e5a0e-6d0c-4a53-9f0b-3d1f0c1b7a11';

/**
 * 24 bytes in hex make 48 characters.
 */
const createToken = () => randomBytes(24).toString('hex');

export function addSignInRoutes(api: Api) {
  api.on('GET', '/config/api/v1/tenants/:id', { access: 'public' }, ({ params }) => {
    if (params.id !== TENANT_ID) throw new HttpError(404, 'Unknown tenant');
    // Drops the slash at the end of the URL.
    return { client_id: CLIENT_ID, uuid: TENANT_UUID, api_endpoint: api.url().slice(0, -1) };
  });

  api.on(
    'POST',
    '/auth/api/v1/oauth/token',
    {
      access: 'public',
      body: ['client_id', 'grant_type', 'tenant', 'username', 'password'],
      required: ['client_id', 'grant_type', 'tenant'],
    },
    ({ data, body }) => {
      if (body.client_id !== CLIENT_ID || body.tenant !== TENANT_UUID) {
        throw new HttpError(401, 'Client authentication failed');
      }
      const access_token = createToken();
      // The lifetime is in seconds: 31,536,000 of them are 365 days.
      const token = { token_type: 'Bearer', expires_in: 31_536_000, access_token };

      // Users who register have no account yet: for their requests, the app uses a token of its
      // own.
      if (body.grant_type === 'client_credentials') {
        // 'app' stands where a person's id would be, as this token belongs to no user.
        data.tokens.set(access_token, 'app');
        return token;
      }
      if (body.grant_type !== GRANT_TYPE) throw new HttpError(400, 'Unsupported grant type');

      // `username` isn't required by the schema, because the grant above does without it. The name
      // is lowercased but the stored values aren't, so those must be in lower case to be found.
      const name = String(body.username).toLowerCase();
      const person = data.people.find((each) => [each.email, each.username].includes(name));
      if (!person || person.password !== body.password) {
        throw new HttpError(401, 'The user credentials were incorrect.');
      }
      data.tokens.set(access_token, person.id);
      return { ...token, refresh_token: createToken() };
    },
  );

  api.on(
    'POST',
    '/auth/api/v1/password/forgot',
    {
      access: 'public',
      body: ['email', 'base_url', 'tenant'],
      required: ['email', 'base_url', 'tenant'],
    },
    ({ data, body }) => {
      const person = data.people.find((each) => each.email === String(body.email).toLowerCase());
      if (!person) throw rejection(["We can't find a user with that e-mail address."]);
      const token = createToken();
      // The value is a person's id, whereas registration stores an address, so neither kind of
      // token works in place of the other.
      data.links.set(token, person.id);
      data.mails.push({
        to: person.email,
        subject: 'Reset your password',
        text: `${body.base_url.replace(/\/$/, '')}/password/reset/${token}`,
      });
      return { status: 'success', message: 'We have e-mailed your password reset link!' };
    },
  );

  const reset = ['email', 'token', 'password', 'password_confirmation', 'tenant'];
  api.on(
    'POST',
    '/api/v1/password/reset',
    { access: 'public', body: reset, required: reset },
    ({ data, body }) => {
      const person = data.people.find((each) => each.email === String(body.email).toLowerCase());
      // The token must belong to the person with this address. An unknown or used one gives
      // undefined, which equals no id.
      if (!person || data.links.get(body.token) !== person.id) {
        throw rejection(['This password reset token is invalid.']);
      }
      // Comes before the change and the deletion, so that after a mistyped confirmation the same
      // link still works. Once the password is changed, the token is gone.
      ensurePasswordsMatch(body);
      person.password = body.password;
      data.links.delete(body.token);
      return { status: 'success', message: 'Your password has been reset!' };
    },
  );
}
