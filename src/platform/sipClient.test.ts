/*
 * Runs the SIP client against a local development server, which is started once for all tests
 * here. Each test opens its own client, but they report to the same `events` mocks.
 */
import { startDevServer, appSettingsFor, type DevServer } from '../../dev-server';
import { SIP_PASSWORD } from '../../dev-server/partnerLine';
import { createSipClient } from './sipClient';

// Replaces the module that provides WebRTC on native, so a test that needs `RTCPeerConnection`
// must define it.
jest.mock('./callAudio', () => ({
  openCallSound: () => ({ speaker: false, setSpeaker: (isOn: boolean) => isOn, close() {} }),
}));

let server: DevServer;
beforeAll(async () => {
  server = await startDevServer();
});
afterAll(() => server.stop());

const events = { onRegistration: jest.fn(), onCallChanged: jest.fn(), onCallEnded: jest.fn() };
const account = {
  name: 'Vantorel',
  username: 'booking-5001',
  domain: 'sip.vantorel.example',
  password: SIP_PASSWORD,
  transport: 'TLS',
} as const;
const open = (line = appSettingsFor(server.url).SIP_SOCKET_PATH) => createSipClient(line, events);

test('throws an error if the SIP server rejects the account', async () => {
  await expect(open().createAccount({ ...account, password: 'wrong' })).rejects.toThrow();
  expect(events.onRegistration).not.toHaveBeenCalled();
});

test('rejects the registration of a SIP account after a timeout if the server is unreachable', async () => {
  // The functions left real let promises and Node's own callbacks proceed while the clock stands
  // still.
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] });
  const registering = open('ws://127.0.0.1:1/line').createAccount(account);
  // Attached before the clock moves, so that the rejection already has a handler when it comes.
  const failed = expect(registering).rejects.toThrow();
  // Exactly the client's timeout. A connection error brings no SIP response, so it doesn't reject
  // any earlier.
  jest.advanceTimersByTime(20_000);
  await failed;
  jest.useRealTimers();
});

test("doesn't start a call if the user refuses access to the microphone", async () => {
  const refuse = () => Promise.reject(new Error('Permission denied'));
  class Connection {
    addEventListener() {}
    close() {}
  }
  Object.assign(globalThis, { RTCPeerConnection: Connection });
  Object.assign(navigator, { mediaDevices: { getUserMedia: refuse } });
  const client = open();
  const registered = await client.createAccount(account);
  expect(events.onRegistration).toHaveBeenCalledWith(registered);
  // The call fails before it is sent, so the promise rejects and no call event is reported.
  await expect(client.call(registered, '1740')).rejects.toThrow();
  expect(events.onCallChanged).not.toHaveBeenCalled();
  expect(events.onCallEnded).not.toHaveBeenCalled();
});
