import { Config } from '@/core/config';

type Preferences = Record<string, any>;

/** Whether there is anything in them to save. */
export const hasPreferences = (preferences?: Preferences): preferences is Preferences => {
  const held = Config.NEW_NOTIFICATION_PREFERENCE === 'true' ? 'templates' : 'preferences';
  return Object.keys(preferences?.[held] ?? {}).length > 0;
};

/** What the settings screen shows of the back-end's answer. */
export const shownPreferences = (answer?: Preferences | null): Preferences => {
  if (Config.ENV !== 'ZEBAPP') return answer ?? {};
  const { specific_templates: _, ...shown } = answer ?? {};
  return shown;
};
