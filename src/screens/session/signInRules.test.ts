import { Config } from '@/core/config';
import * as locale from '@/platform/locale';
import { offeredLanguage } from './signInRules';

test.each([
  ['QMAPP', 'sv-SE', 'ger', 'ger'],
  ['QMAPP', 'en-GB', 'sv', 'sv'],
  ['QMAPP', 'da-DK', 'en', 'en'],
  ['QMAPP', 'da-DK', 'xx', 'da'],
  ['QMAPP', 'sv-SE', '', 'en'],
  ['PELMARAPP', 'sv-SE', 'sv', 'sv'],
  ['ZEBAPP', 'sv-SE', 'sv', undefined],
])(
  'preselects a language (brand %s, device language %s, last choice "%s"): %s',
  (edition, device, chosen, offered) => {
    jest.replaceProperty(Config, 'ENV', edition);
    jest.replaceProperty(Config, 'MULTI_TENANCY', edition === 'ZEBAPP' ? 'false' : 'true');
    jest.spyOn(locale, 'deviceLocale').mockReturnValue(device);
    expect(offeredLanguage(chosen)?.value).toBe(offered);
    jest.restoreAllMocks();
  },
);
