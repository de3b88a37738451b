import { siteLinks } from './nativeBuild';

test.each([
  ['https://www.agency.example', 'true', ['/public/', '/password/reset/', '/register']],
  ['https://www.agency.example/', 'false', ['/public/', '/password/reset/']],
  ['http://localhost:4600', 'true', undefined],
  [undefined, 'true', undefined],
])('with the site %s, and registration %s, phones open %j', (BASE_URL, REGISTER, places) => {
  const { associatedDomains, intentFilters } = siteLinks({ BASE_URL, REGISTER });
  expect(associatedDomains).toEqual(places ? ['applinks:www.agency.example'] : []);
  expect(intentFilters[0]?.data.map(({ pathPrefix }) => pathPrefix)).toEqual(places);
});
