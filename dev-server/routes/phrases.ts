import type { Api } from '../api.ts';
import { createHtmlPage } from '../htmlPage.ts';

const phrases = [
  ['Var har du ont?', 'Where does it hurt?', 'أين تشعر بالألم؟'],
  ['Är du allergisk mot något?', 'Are you allergic to anything?', 'هل لديك حساسية من شيء؟'],
  ['Tar du några mediciner?', 'Are you taking any medicines?', 'هل تتناول أي أدوية؟'],
];

const formatPhrase = ([swedish, english, arabic]: string[]) =>
  `<dt>${swedish}</dt><dd>${english}<br><span lang="ar" dir="rtl">${arabic}</span></dd>`;

export function addPhraseRoutes(api: Api) {
  const page = createHtmlPage(
    'sv',
    'Fraser',
    `<h1>Fraser</h1><dl>${phrases.map(formatPhrase).join('')}</dl>`,
  );
  api.on('GET', '/phrases', { access: 'public' }, ({ reply }) =>
    reply.type('text/html').send(page),
  );
}
