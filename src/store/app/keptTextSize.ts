import type { Action } from '@/core/appStore';
import { FontClass } from '@/core/constants/app';
import { hasFields } from '@/core/hasFields';
import { AppSettingsStorage } from '@/core/storage';

const storage = new AppSettingsStorage();
const classes: unknown[] = Object.values(FontClass);

/** Sets the text size that the device has kept, if it has kept any. */
export const keptTextSize = async (): Promise<Action<'APP_SET_FONT_CLASS'> | undefined> => {
  const settings = await storage.getAppSettings();
  if (!hasFields(settings)) return undefined;
  const { fontClass } = settings;
  // Anything else would be there again at every start, in all that is drawn.
  return {
    type: 'APP_SET_FONT_CLASS',
    payload: classes.includes(fontClass) ? fontClass : undefined,
  };
};
