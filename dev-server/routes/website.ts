import type { Api } from '../api.ts';
import { PRICE_PER_MINUTE } from '../bookingLifecycle.ts';
import { createHtmlPage } from '../htmlPage.ts';

const pages = {
  '/prices': {
    title: 'Arvodeslista',
    content: `<dl><dt>Tolkning</dt><dd>${PRICE_PER_MINUTE.salary * 60} kr per timme</dd>
<dt>Restid, obekväm tid</dt><dd>90 kr per timme</dd></dl>`,
  },
  '/several-times': {
    title: 'Flera tider',
    content:
      '<p>Slå på ”Föreslå alternativa tider” när du bokar, och lägg till upp till fyra tider. Tolken väljer en av dem.</p>',
  },
};

/** Pages of the agency's web site to which the app links. */
export function addWebsiteRoutes(api: Api) {
  for (const [path, { title, content }] of Object.entries(pages)) {
    const page = createHtmlPage('sv', title, `<h1>${title}</h1>${content}`);
    api.on('GET', path, { access: 'public' }, ({ reply }) => reply.type('text/html').send(page));
  }
}
