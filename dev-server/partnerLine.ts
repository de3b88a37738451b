import { createHash } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocket, WebSocketServer } from 'ws';

/** Whom bookings are put through to. */
export const EXTENSION = '1740';
/** Opens the line to the extension and to every booking. */
export const SECRET = 'development';

const CHALLENGE = { realm: 'line', nonce: 'development' };

const md5 = (...parts: string[]) => createHash('md5').update(parts.join(':')).digest('hex');

const field = (message: string, name: string) =>
  new RegExp(`^${name}: *(.*)$`, 'im').exec(message)?.[1] ?? '';

/** Says so little that every message is understood by its first line and these. */
function answer(request: string, status: string, ...more: string[]): string {
  const to = field(request, 'To');
  return [
    `SIP/2.0 ${status}`,
    `Via: ${field(request, 'Via')}`,
    `From: ${field(request, 'From')}`,
    `To: ${to.includes(';tag=') ? to : `${to};tag=line`}`,
    `Call-ID: ${field(request, 'Call-ID')}`,
    `CSeq: ${field(request, 'CSeq')}`,
    ...more,
    'Content-Length: 0\r\n\r\n',
  ].join('\r\n');
}

/** Whether the password is right; it is never sent itself. */
function isKnown(request: string): boolean {
  const given = field(request, 'Authorization');
  const { username, uri, response } = Object.fromEntries(
    [...given.matchAll(/(\w+)="([^"]*)"/g)].map(([, name, value]) => [name, value]),
  );
  const { realm, nonce } = CHALLENGE;
  return response === md5(md5(username, realm, SECRET), nonce, md5('REGISTER', uri));
}

/** The partner's telephone line: SIP over a web socket, for who has the password. */
export function openPartnerLine() {
  const server = new WebSocketServer({ noServer: true, handleProtocols: () => 'sip' });
  /** Who is reached where: by the name in the account, and by the address that a phone gives itself. */
  const phones = new Map<string, WebSocket>();

  function register(phone: WebSocket, request: string): string {
    if (!isKnown(request)) {
      const { realm, nonce } = CHALLENGE;
      const question = `Digest realm="${realm}", nonce="${nonce}", algorithm=MD5`;
      return answer(request, '401 Unauthorized', `WWW-Authenticate: ${question}`);
    }
    const [, name] = /sip:([^@]+)@/.exec(field(request, 'To')) ?? [];
    const contact = field(request, 'Contact');
    if (contact.includes('expires=0')) phones.delete(name);
    else phones.set(name, phone);
    return answer(request, '200 OK', `Contact: ${contact}`);
  }

  function hear(phone: WebSocket, message: string) {
    const [, sender] = /^SIP\/2.0\/\w+ ([^;]+)/.exec(field(message, 'Via')) ?? [];
    // An answer goes back to who asked.
    if (message.startsWith('SIP/2.0 ')) return phones.get(sender)?.send(message);
    phones.set(sender, phone);
    const [, method, name, address] = /^([A-Z]+) sip:(?:([^@ ]+)@)?([^; ]+)/.exec(message) ?? [];
    if (method === 'REGISTER') return phone.send(register(phone, message));
    const called = phones.get(address) ?? phones.get(name);
    if (called) called.send(message);
    else if (method && method !== 'ACK') phone.send(answer(message, '480 Temporarily Unavailable'));
  }

  return {
    upgrade(request: IncomingMessage, socket: Duplex, head: Buffer) {
      server.handleUpgrade(request, socket, head, (phone) => {
        phone.on('message', (message) => hear(phone, String(message)));
        phone.on('close', () => {
          for (const [name, each] of phones) if (each === phone) phones.delete(name);
        });
      });
    },
    disconnect() {
      for (const phone of server.clients) phone.terminate();
    },
  };
}
