import { Config } from '@/core/config';
import { isListedEdition } from '@/core/isListedEdition';
import type { SceneKey } from '@/core/sceneKeys';
import type { UserState } from '@/store/user/face';

export type ProfileMenuItem = {
  /** Translation key of the title. */
  key: string;
  iconName: string;
  opens: SceneKey;
  /** Recorded as the current route, which decides where the way back leads. */
  routeName?: string;
  log: string;
};

type MenuUser = Pick<UserState, 'isTranslator' | 'userDetails' | 'userEmploymentStatus'>;

const declined: ProfileMenuItem = {
  key: 'DISALLOWED_CUSTOMER_TYPE',
  iconName: 'close',
  opens: 'projecttype',
  routeName: 'projecttype',
  log: 'Open Project Type',
};
const away: ProfileMenuItem = {
  key: 'UNAVAILABLE_TIME',
  iconName: 'time',
  opens: 'unavailabletime',
  routeName: 'profile',
  log: 'Open Unavailable Time',
};
const free: ProfileMenuItem = {
  key: 'AVAILABLE_TIME',
  iconName: 'time',
  opens: 'availabletime',
  routeName: 'profile',
  log: 'Open Available Time',
};

/** What the profile leads to, by the edition and by whose it is. */
export function profileMenuFor(user: MenuUser): ProfileMenuItem[] {
  if (!user.isTranslator) return [];
  const rows = Config.DISALLOW_CUSTOMER_TYPES === 'true' ? [declined, away] : [away];
  if (!isListedEdition()) return rows.map((row) => ({ ...row, routeName: undefined }));
  // The agency plans the time of those whom it employs.
  const isOwnMaster =
    !!user.userDetails?.translator_data?.schedule_enabled && !user.userEmploymentStatus;
  return isOwnMaster ? [...rows, free] : rows;
}
