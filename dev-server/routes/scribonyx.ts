/*
 * Serves a web page for writing a translation and takes in the finished text. The GET route finds
 * the booking and its original file and builds the page, whose script posts the text to the second
 * route. That one stores it as a file and passes it to `submitTranslation`. The page reaches the
 * surrounding app through `postToApp`, for downloads, alerts and going back. Both routes look up
 * the booking with `findTranslation`, which lets through only those marked `is_scribonyx`.
 */
import type { Api } from '../api.ts';
import { HttpError } from '../errors.ts';
import { createHtmlPage, escapeHtml, postToAppScript } from '../htmlPage.ts';
import { findById } from '../lists.ts';
import { languageName } from '../seed/reference.ts';
import { storeFile } from './storage.ts';
import { submitTranslation, type TranslationBooking } from './translations.ts';

/** JSON for a script in a page. Escapes "<", which could end the script. */
const literal = (data: unknown) => JSON.stringify(data).replace(/</g, '\\u003c');

/**
 * The keys are also the possible locales of the page, and both need the same labels. Labels go
 * into the HTML unescaped, so they must stay free of characters such as "<" and "&".
 */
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

/**
 * The page on which an interpreter translates a text. `downloadMessage` makes the app open the
 * original, if there is one.
 */
function createTranslationPage(
  locale: keyof typeof texts,
  booking: TranslationBooking,
  downloadMessage?: object,
) {
  const labels = texts[locale];
  const languages = [booking.from_language_id, booking.to_language_id].map(languageName);
  // Texts from the booking pass through `escapeHtml`, and values within the script through
  // `literal`; new ones need the same. Without an original, the button is missing: `?.` in
  // `onClick` then skips it, and `literal(null)` keeps the script valid. The script trims the
  // text, so one of mere spaces leads to the alert and is never sent.
  return createHtmlPage(
    locale,
    labels.title,
    `<h1>${labels.title} #${booking.id}</h1>
<p>${escapeHtml(languages.join(' → '))}<br>${escapeHtml(booking.text_translation.descriptions)}</p>
${downloadMessage ? `<button id="original">${labels.original}</button>` : ''}
<p><label for="text">${labels.translation}</label></p>
<textarea id="text"></textarea>
<button id="send" class="main">${labels.send}</button><button id="back">${labels.back}</button>
<script>${postToAppScript}
  const onClick = (id, listener) => document.getElementById(id)?.addEventListener('click', listener);
  onClick('original', () => postToApp(${literal(downloadMessage ?? null)}));
  onClick('back', () => postToApp('goBack'));
  onClick('send', async () => {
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

/** The web page on which interpreters write some of the translations. */
export function addScribonyxRoutes(api: Api) {
  // Takes the id as text from a query or a path. A missing or malformed one becomes NaN and ends
  // in the same 404 as a booking of another kind.
  const findTranslation = (id: unknown): TranslationBooking => {
    const booking = findById(api.data.bookings, Number(id));
    if (!booking?.text_translation?.is_scribonyx) throw new HttpError(404, 'Unknown text');
    return booking as TranslationBooking;
  };

  api.on(
    'GET',
    '/scribonyx/go-to-booking',
    { access: 'public', query: ['booking_id', 'locale'] },
    ({ data, query, reply }) => {
      const booking = findTranslation(query.plain.booking_id);
      // Any locale but 'sv', or none, gives the English page.
      const locale = query.plain.locale === 'sv' ? 'sv' : 'en';
      // Only the first file is offered as the original. If there is none, or it isn't stored,
      // `file` is undefined and so is the message; `original.name` is therefore read only when
      // `original` exists.
      const [original] = booking.text_translation.files;
      const file = data.files.find(({ key }) => key === original?.path);
      // `api.url()` ends with a slash, so the path is added without one.
      const downloadMessage = file && {
        type: 'download',
        url: `${api.url()}storage/${file.uuid}`,
        fileName: original.name,
      };
      const page = createTranslationPage(locale, booking, downloadMessage);
      return reply.type('text/html').send(page);
    },
  );

  api.on(
    'POST',
    '/scribonyx/texts/:id',
    { access: 'public', body: ['translated_text'], required: ['translated_text'] },
    ({ data, params, body: { translated_text } }) => {
      const booking = findTranslation(params.id);
      // The file must be stored first, as the submission refers to it by its key.
      const { key } = storeFile(data, 'text/plain', Buffer.from(translated_text));
      // Words are the pieces between runs of whitespace: "Hej på  dig" counts as 3. A space at
      // either end would add an empty piece, which the page prevents by trimming.
      submitTranslation(api, booking, findById(data.people, booking.translator_id), {
        submission_type: 'submited_for_review',
        words_amount: translated_text.split(/\s+/).length,
        files: [{ key, name: `translation-${booking.id}.txt`, extension: 'txt' }],
        translated_text,
      });
      // The page looks only at whether the response is ok, so there is nothing to return.
      return {};
    },
  );
}
