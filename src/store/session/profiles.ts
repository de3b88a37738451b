import { authHeaders } from '@/core/http/authHeaders';
import { ApiEndpoints } from '@/core/http/endpoints';
import { inSession } from '@/core/http/expiredSession';
import { HttpClient } from '@/core/http/httpClient';
import { readable } from '@/core/http/serviceError';
import { AccountStore, TokenStore, unwatched } from '@/core/storage';
import { parsed } from '../kit/parsed';
import type { User } from '../user/records';
import { profileIn } from './profileIn';
import { profileInclude } from './profileInclude';

type Profile = { user: User; [field: string]: unknown };

const fullInclude = () =>
  profileInclude(
    'black_listed_municipalities',
    'training_records.training',
    'languages.level%20',
    'customer_data.department.company.municipality',
  );

/** Who somebody is, by their token. */
export const profiles = {
  /** Other reads fail by themselves; a profile that is refused says that the session is over. */
  user: parsed(async (): Promise<Profile> => {
    const token = readable(await TokenStore.getUserToken());
    const headers = await authHeaders(token);
    const path = `${ApiEndpoints.profile}?include=${fullInclude()}`;
    const { data } = await inSession(token.access_token, () => HttpClient.get(path, { headers }));
    return profileIn(data);
  }),

  /** The profile behind a token from the admin app. The person's tenants are kept on the device. */
  userByToken: parsed(async (token: string): Promise<Profile> => {
    const headers = await authHeaders({ token_type: 'Bearer', access_token: token });
    const path = `${ApiEndpoints.profile}?include=${profileInclude()}`;
    const found: Profile = profileIn((await HttpClient.get(path, { headers })).data);
    try {
      const { data } = await HttpClient.get(ApiEndpoints.tenants, { headers });
      unwatched(AccountStore.setUserTenants(data.data.tenants, found.user.id));
    } catch {
      // The tenants are asked for again at the next sign-in; the person can work without them.
    }
    return found;
  }),
};
