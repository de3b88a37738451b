/*
 * Checks which language the login form preselects: a known last choice wins, an unknown one gives
 * way to the device language, an empty one gives English, and a brand without multi-tenancy offers
 * none.
 */
import { Config } from '@/core/config';
import * as locale from '@/platform/locale';
import { offeredLanguage } from './signInRules';

test.each([
  ['ger', 'QMAPP', 'sv-SE', 'ger'],
  ['sv', 'QMAPP', 'en-GB', 'sv'],
  ['en', 'QMAPP', 'da-DK', 'en'],
  ['da', 'QMAPP', 'da-DK', 'xx'],
  ['en', 'QMAPP', 'sv-SE', ''],
  ['sv', 'PELMARAPP', 'sv-SE', 'sv'],
  ['none', 'ZEBAPP', 'sv-SE', 'sv'],
])(
  'preselects "%s" as the login language (brand %s, device language %s, last choice "%s")',
  (offered, edition, device, chosen) => {
    jest.replaceProperty(Config, 'ENV', edition);
    jest.replaceProperty(Config, 'MULTI_TENANCY', edition === 'ZEBAPP' ? 'false' : 'true');
    jest.spyOn(locale, 'deviceLocale').mockReturnValue(device);
    // Undefined becomes 'none', so the table can list that case too.
    expect(offeredLanguage(chosen)?.value ?? 'none').toBe(offered);
    jest.restoreAllMocks();
  },
);
