import { HttpError } from '../errors.ts';
import type { Api } from '../api.ts';
import { findPerson } from '../bookingLifecycle.ts';
import type { Booking } from '../booking.ts';
import { languageName } from '../seed/reference.ts';
import { storeFile } from './storage.ts';
import { submitTranslation } from './translations.ts';

const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);
/** JSON for a script in a page. Escapes "<", which could end the script. */
const literal = (data: unknown) => JSON.stringify(data).replace(/</g, '\\u003c');

export const htmlPage = (language: string, title: string, content: string) => `<!doctype html>
<html lang="${language}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(title)}</title>
<style>
  body { font: 17px/1.5 system-ui, sans-serif; max-width: 600px; margin: 0 auto; padding: 24px; color: #24313f }
  h1 { font-size: 24px }
  textarea { box-sizing: border-box; width: 100%; height: 200px; padding: 12px; font: inherit }
  button { font: inherit; margin: 12px 8px 0 0; padding: 10px 18px; border: 1px solid; border-radius: 10px; background: none }
  button.main { color: #fff; background: #24313f }
  dt { font-weight: 600 } dd { margin: 0 0 14px }
</style>
${content}
</html>`;

const texts = {
  sv: {
    title: 'Översättning',
    original: 'Hämta originalet',
    translation: 'Din översättning',
    send: 'Lämna in',
    back: 'Tillbaka',
    empty: 'Skriv översättningen först.',
    done: 'Tack, översättningen är inlämnad.',
  },
  en: {
    title: 'Translation',
    original: 'Download the original',
    translation: 'Your translation',
    send: 'Hand in',
    back: 'Go back',
    empty: 'Write the translation first.',
    done: 'Thank you, the translation is handed in.',
  },
};

const phrases = [
  ['Var har du ont?', 'Where does it hurt?', 'أين تشعر بالألم؟'],
  ['Är du allergisk mot något?', 'Are you allergic to anything?', 'هل لديك حساسية من شيء؟'],
  ['Tar du några mediciner?', 'Are you taking any medicines?', 'هل تتناول أي أدوية؟'],
];

/**
 * The page on which an interpreter translates a text. `download` is the message to the app for
 * opening the original, if there is one.
 */
function translationPage(locale: keyof typeof texts, booking: Booking, download?: object) {
  const labels = texts[locale];
  return htmlPage(
    locale,
    labels.title,
    `<h1>${labels.title} #${booking.id}</h1>
<p>${escapeHtml(languageName(booking.from_language_id))} → ${escapeHtml(languageName(booking.to_language_id))}<br>${escapeHtml(booking.text_translation!.descriptions)}</p>
${download ? `<button id="original">${labels.original}</button>` : ''}
<p><label for="text">${labels.translation}</label></p>
<textarea id="text"></textarea>
<button id="send" class="main">${labels.send}</button><button id="back">${labels.back}</button>
<script>
  // Native apps receive messages through the web view, the web app through the parent window.
  const postToApp = (message) => (window.ReactNativeWebView ?? { postMessage: (text) => parent.postMessage(text, '*') })
    .postMessage(typeof message === 'string' ? message : JSON.stringify(message));
  const on = (id, act) => document.getElementById(id)?.addEventListener('click', act);
  on('original', () => postToApp(${literal(download ?? null)}));
  on('back', () => postToApp('goBack'));
  on('send', async () => {
    const translated_text = document.getElementById('text').value.trim();
    if (!translated_text) return postToApp({ type: 'alert', message: ${literal(labels.empty)} });
    const response = await fetch('/scribonyx/texts/${booking.id}', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ translated_text }),
    });
    if (!response.ok) return postToApp({ type: 'alert', message: (await response.json()).message });
    postToApp({ type: 'alert', message: ${literal(labels.done)} });
    postToApp('goBack');
  });
</script>`,
  );
}

/** Web pages that the app embeds: translating texts (/scribonyx), and common phrases. */
export function addWebPageRoutes(api: Api) {
  const findText = (id: unknown) => {
    const booking = api.data.bookings.find((each) => each.id === Number(id));
    if (!booking?.text_translation?.is_scribonyx) throw new HttpError(404, 'Unknown text');
    return { booking, text: booking.text_translation };
  };

  const open = { access: 'public', query: ['booking_id', 'locale'] } as const;
  api.on('GET', '/scribonyx/go-to-booking', open, ({ query: { plain }, reply }) => {
    const { booking, text } = findText(plain.booking_id);
    const locale = plain.locale === 'sv' ? 'sv' : 'en';
    const [original] = text.files;
    const file = api.data.files.find(({ key }) => key === original?.path);
    const download = file && {
      type: 'download',
      url: `${api.url()}storage/${file.uuid}`,
      fileName: original.name,
    };
    return reply.type('text/html').send(translationPage(locale, booking, download));
  });

  const translationSchema = {
    access: 'public',
    body: ['translated_text'],
    required: ['translated_text'],
  } as const;
  api.on(
    'POST',
    '/scribonyx/texts/:id',
    translationSchema,
    ({ data, params, body: { translated_text } }) => {
      const { booking } = findText(params.id);
      const { key } = storeFile(data, 'text/plain', Buffer.from(translated_text));
      submitTranslation(api, booking, findPerson(api, booking.translator_id), {
        submission_type: 'submited_for_review',
        words_amount: translated_text.split(/\s+/).length,
        files: [{ key, name: `translation-${booking.id}.txt`, extension: 'txt' }],
        translated_text,
      });
      return {};
    },
  );

  api.on('GET', '/phrases', { access: 'public' }, ({ reply }) =>
    reply
      .type('text/html')
      .send(
        htmlPage(
          'sv',
          'Fraser',
          `<h1>Fraser</h1><dl>${phrases
            .map(
              ([swedish, english, arabic]) =>
                `<dt>${swedish}</dt><dd>${english}<br><span lang="ar" dir="rtl">${arabic}</span></dd>`,
            )
            .join('')}</dl>`,
        ),
      ),
  );
}
