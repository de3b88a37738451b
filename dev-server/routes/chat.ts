import type { Api } from '../api.ts';
import type { Chat } from '../data.ts';
import { createHtmlPage, postToAppScript } from '../htmlPage.ts';

/**
 * The support chat's web page. A conversation continues when the same browser opens the page again.
 */
export function addChatRoutes(api: Api) {
  const { data } = api;

  const findOpenChat = (visitor: string) =>
    data.chats.findLast((each) => each.visitor === visitor && each.isOpen);

  api.on('GET', '/chat/:visitor', { access: 'public' }, ({ params }) => ({
    lines: findOpenChat(params.visitor)?.lines ?? null,
  }));
  const messageSchema = { access: 'public', body: ['text'], required: ['text'] } as const;
  api.on('POST', '/chat/:visitor', messageSchema, ({ params: { visitor }, body }) => {
    let openChat = findOpenChat(visitor);
    if (!openChat) {
      openChat = { visitor, isOpen: true, lines: [] } satisfies Chat;
      data.chats.push(openChat);
    }
    openChat.lines.push({ isStaff: false, text: String(body.text) });
    return { lines: openChat.lines };
  });
  api.on('DELETE', '/chat/:visitor', { access: 'public' }, ({ params }) => {
    const openChat = findOpenChat(params.visitor);
    if (openChat) openChat.isOpen = false;
    return { lines: null };
  });

  api.on('GET', '/chat', { access: 'public' }, ({ reply }) =>
    reply.type('text/html').send(
      createHtmlPage(
        'sv',
        'Chatt',
        `<style>
  #lines { padding: 0; list-style: none }
  #lines li { width: fit-content; max-width: 80%; margin: 8px 0; padding: 8px 14px; border-radius: 14px; background: #eef1f5 }
  #lines li.own { margin-left: auto; background: #d9ecf5 }
  input { box-sizing: border-box; width: 100%; padding: 12px; font: inherit }
</style>
<p id="hint">Hej! Skriv vad vi kan hjälpa dig med.</p>
<ul id="lines" aria-live="polite"></ul>
<form><input aria-label="Ditt meddelande" autocomplete="off"><button class="main">Skicka</button><button type="button" id="end" hidden>Avsluta chatten</button></form>
<script>${postToAppScript}
  const visitor = localStorage.visitor ??= Math.random().toString(36).slice(2);
  const find = (selector) => document.querySelector(selector);
  let isOpen = false;
  const request = async (method, text) => {
    const response = await fetch('/chat/' + visitor, {
      method,
      ...(text && { headers: { 'Content-Type': 'application/json' }, body: JSON.stringify({ text }) }),
    });
    show((await response.json()).lines);
  };
  const show = (lines) => {
    if (lines && !isOpen) postToApp(lines.length === 1 ? 'onChatStarted' : 'chatOngoing');
    if (!lines && isOpen) postToApp('onChatEnded');
    isOpen = !!lines;
    find('#hint').hidden = isOpen;
    find('#end').hidden = !isOpen;
    find('#lines').replaceChildren(...(lines ?? []).map(({ isStaff, text }) =>
      Object.assign(document.createElement('li'), { className: isStaff ? '' : 'own', textContent: text })));
  };
  find('form').addEventListener('submit', (event) => {
    event.preventDefault();
    const field = find('input');
    if (field.value.trim()) request('POST', field.value.trim());
    field.value = '';
  });
  find('#end').addEventListener('click', () => request('DELETE'));
  request('GET').then(() => isOpen || postToApp('visitorNotEngagedInChat'));
  setInterval(() => request('GET'), 1000);
</script>`,
      ),
    ),
  );
}
