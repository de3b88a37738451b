import { startDevServer, appSettingsFor, type DevServer } from '../../dev-server';
import { SECRET } from '../../dev-server/partnerLine';
import { openTelephone } from './sipClient';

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
  password: SECRET,
  transport: 'TLS',
} as const;
const open = (line = appSettingsFor(server.url).SIP_SOCKET_PATH) => openTelephone(line, events);

test('a line that refuses the account says so at once', async () => {
  await expect(open().createAccount({ ...account, password: 'wrong' })).rejects.toThrow();
  expect(events.onRegistration).not.toHaveBeenCalled();
});

test('a line that can not be reached is given up after a while', async () => {
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] });
  const registering = open('ws://127.0.0.1:1/line').createAccount(account);
  const failed = expect(registering).rejects.toThrow();
  jest.advanceTimersByTime(20_000);
  await failed;
  jest.useRealTimers();
});

test('without a microphone nobody is called', async () => {
  const refuse = () => Promise.reject(new Error('Permission denied'));
  class Connection {
    addEventListener() {}
    close() {}
  }
  Object.assign(globalThis, { RTCPeerConnection: Connection });
  Object.assign(navigator, { mediaDevices: { getUserMedia: refuse } });
  const telephone = open();
  const registered = await telephone.createAccount(account);
  expect(events.onRegistration).toHaveBeenCalledWith(registered);
  await expect(telephone.call(registered, '1740')).rejects.toThrow();
  expect(events.onCallChanged).not.toHaveBeenCalled();
  expect(events.onCallEnded).not.toHaveBeenCalled();
});
