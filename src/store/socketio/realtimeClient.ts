import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import type { Id } from '@/core/http/endpoints';
import { TokenStore } from '@/core/storage';

type Message = { action: 'join' | 'ping'; channels?: string[]; data?: object };
export type Listener = (name: string, data: any) => void;

const RETRY_INTERVAL_MS = 3_000;
const MAX_ATTEMPTS = 5;
const PING_INTERVAL_MS = 20_000;
const LIFETIME_MS = 720_000;

/**
 * After this many missed pongs, the connection counts as lost. Keep it low: customers wait only
 * three minutes for an immediate interpreter.
 */
const MAX_MISSED_PONGS = 2;

/**
 * The limit of missed pongs for a server that has never answered a ping: it may not support them.
 */
const MAX_MISSED_WITHOUT_SUPPORT = 11;

/**
 * A heartbeat that is later than this means that the phone was asleep, which stops timers. The
 * limit is above a minute, because hidden browser tabs only run timers once a minute.
 */
const SLEEP_THRESHOLD_MS = 100_000;

export class RealtimeClient {
  /** Whether the server has ever answered a ping. */
  static isPingSupported = false;

  private connection: WebSocket | undefined;
  private heartbeat: ReturnType<typeof setInterval> | undefined;
  private listener: Listener | undefined;
  private isPingAnswered = true;
  private lastBeat = Infinity;
  private isDisconnected = false;

  constructor(
    private readonly userId: Id,
    /** Called once when the connection is lost, but not after `disconnect`. */
    private readonly onEnd = (_hasSlept: boolean) => {},
  ) {}

  async onConnect() {
    const token = await TokenStore.getUserToken();
    const { access_token = '' } = token instanceof Error ? {} : token;
    // Don't connect if the user has signed out while the token was being read.
    if (this.isDisconnected) return;
    const { tenant } = AppStore.getState().user;
    const query = `token=${encodeURIComponent(access_token)}&tenant_id=${tenant.id}`;
    const connection = new WebSocket(`${Config.SOCKET_PATH}?${query}`);
    this.connection = connection;
    connection.onopen = () => {
      // On Android, `close` has no effect before the connection is open. Close it now if
      // `disconnect` was called meanwhile.
      if (this.isDisconnected) return connection.close();
      connection.onmessage = ({ data }) => this.receive(String(data));
      this.startHeartbeat();
    };
    // Errors need no handling: `onclose` follows them.
    connection.onerror = () => {};
    connection.onclose = this.end;
  }

  /** Joins the user's channel. If that fails, the connection counts as lost. */
  subscribe(onJoined = () => {}) {
    const channels = [`user.${this.userId}`];
    const join: Message = { action: 'join', channels, data: { user_id: this.userId } };
    this.sendBack(join, onJoined, this.end);
  }

  listen(listener: Listener) {
    this.listener = listener;
  }

  sendBack(message: Message, onSent = () => {}, onGiveUp = () => {}) {
    const text = JSON.stringify(message);
    let failures = 0;
    const timer = setInterval(() => {
      const isOpen = this.connection?.readyState === WebSocket.OPEN;
      if (isOpen) this.connection!.send(text);
      else failures += 1;
      if (isOpen || this.isDisconnected || failures === MAX_ATTEMPTS) clearInterval(timer);
      if (isOpen) onSent();
      else if (failures === MAX_ATTEMPTS) onGiveUp();
    }, RETRY_INTERVAL_MS);
  }

  disconnect() {
    this.isDisconnected = true;
    clearInterval(this.heartbeat);
    this.connection?.close();
    this.connection = undefined;
    this.heartbeat = undefined;
    this.isPingAnswered = true;
  }

  /** Ends a lost connection. Doesn't wait for `onclose`, which may never run without a network. */
  private end = () => {
    if (this.isDisconnected) return;
    this.disconnect();
    this.onEnd(this.hasSlept());
  };

  private hasSlept = () => Date.now() - this.lastBeat > SLEEP_THRESHOLD_MS;

  private receive(text: string) {
    this.isPingAnswered = true;
    if (text === 'pong') {
      RealtimeClient.isPingSupported = true;
      return;
    }
    let event: { name?: unknown; data?: unknown } | null;
    try {
      event = JSON.parse(text);
    } catch {
      return;
    }
    if (this.connection && typeof event?.name === 'string')
      this.listener?.(event.name, event.data ?? {});
  }

  private startHeartbeat() {
    let missedPongs = 0;
    let elapsed = 0;
    this.lastBeat = Date.now();
    this.heartbeat = setInterval(() => {
      // If the device has slept, reconnect at once instead of waiting for missed pongs.
      if (this.hasSlept()) return this.end();
      this.lastBeat = Date.now();
      missedPongs = this.isPingAnswered ? 0 : missedPongs + 1;
      if (
        missedPongs ===
        (RealtimeClient.isPingSupported ? MAX_MISSED_PONGS : MAX_MISSED_WITHOUT_SUPPORT)
      )
        return this.end();
      this.isPingAnswered = false;
      this.sendBack({ action: 'ping' });
      elapsed += PING_INTERVAL_MS;
      if (elapsed === LIFETIME_MS) this.end();
    }, PING_INTERVAL_MS);
  }
}
