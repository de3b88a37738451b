/*
 * Keeps support conversations under the visitor id in the path and serves the page that displays
 * them. A message continues the visitor's open chat or starts one. Closing a chat leaves it in the
 * list but hides it from the lookup, so the next message begins a new conversation.
 */
import { readFile } from 'node:fs/promises';
import type { Api } from '../api.ts';
import type { Chat } from '../data.ts';

/**
 * The support chat's web page. A conversation continues when the same browser opens the page again.
 */
export function addChatRoutes(api: Api) {
  const { data } = api;

  const findOpenChat = (visitor: string) =>
    data.chats.findLast((each) => each.visitor === visitor && each.isOpen);

  // `lines` is null when no chat is open, which differs from an open chat without lines.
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
  // Closing when nothing is open changes nothing and gives the same answer.
  api.on('DELETE', '/chat/:visitor', { access: 'public' }, ({ params }) => {
    const openChat = findOpenChat(params.visitor);
    if (openChat) openChat.isOpen = false;
    return { lines: null };
  });

  api.on('GET', '/chat', { access: 'public' }, async ({ reply }) => {
    // Reads the page on each request, so edits to it show without a restart. The path is relative
    // to this module, not to the directory in which the server was started.
    const page = await readFile(new URL('../pages/chat.html', import.meta.url));
    return reply.type('text/html').send(page);
  });
}
