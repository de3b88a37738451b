import { AppStore, type Action } from '@/core/appStore';
import { Config } from '@/core/config';
import { EventBus } from '@/core/eventBus';
import type { Id } from '@/core/http/endpoints';
import { TokenStore } from '@/core/storage';
import { onForeground } from '@/platform/appState';
import { historyLoadActions } from '../bookings/sagas/reloadLists';
import { notifications } from '../notifications';
import type { UserState } from '../user/slice';

type Message = { action: 'join' | 'ping'; channels?: string[]; data?: object };
type Listener = (name: string, data: any) => void;

const RETRY_EVERY = 3_000;
const ATTEMPTS = 5;
const PING_EVERY = 20_000;
/**
 * The connection counts as lost after this many missed pongs. Customers wait only three minutes for
 * an immediate interpreter, so it has to be noticed quickly.
 */
const MAX_MISSED_PONGS = 2;
/**
 * The limit of missed pongs for a server that has never answered a ping: it may not support them.
 */
const MAX_MISSED_WITHOUT_SUPPORT = 11;
const LIFETIME = 720_000;
/**
 * Timers stop while a phone sleeps. If a heartbeat is later than this, the phone has been asleep.
 * (In hidden browser tabs, timers still run once a minute.)
 */
const SLEEP_THRESHOLD = 100_000;

/** The connection to the server's realtime channel for one user. */
export class RealtimeClient {
  /** Whether the server has answered a ping since the app started. */
  static hasPongs = false;

  private connection: WebSocket | undefined;
  private heartbeat: ReturnType<typeof setInterval> | undefined;
  private listener: Listener | undefined;
  private hasPong = true;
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
    // The user may have signed out meanwhile.
    if (this.isDisconnected) return;
    const { tenant } = AppStore.getState().user;
    const query = `token=${encodeURIComponent(access_token)}&tenant_id=${tenant.id}`;
    const connection = new WebSocket(`${Config.SOCKET_PATH}?${query}`);
    this.connection = connection;
    connection.onopen = () => {
      // On Android, `close` has no effect until the connection is open.
      if (this.isDisconnected) return connection.close();
      connection.onmessage = ({ data }) => this.receive(String(data));
      this.startHeartbeat();
    };
    // Ignore errors: `onclose` follows, and reconnects.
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

  /** Sends a message as soon as the connection is open. Gives up after five tries. */
  sendBack(message: Message, onSent = () => {}, onGiveUp = () => {}) {
    const text = JSON.stringify(message);
    let failures = 0;
    const timer = setInterval(() => {
      const isOpen = this.connection?.readyState === WebSocket.OPEN;
      if (isOpen) this.connection!.send(text);
      else failures += 1;
      if (isOpen || this.isDisconnected || failures === ATTEMPTS) clearInterval(timer);
      if (isOpen) onSent();
      else if (failures === ATTEMPTS) onGiveUp();
    }, RETRY_EVERY);
  }

  disconnect() {
    this.isDisconnected = true;
    clearInterval(this.heartbeat);
    this.connection?.close();
    this.connection = undefined;
    this.heartbeat = undefined;
    this.hasPong = true;
  }

  /**
   * Ends a lost connection without waiting for `onclose`, which may never come if the network is
   * gone.
   */
  private end = () => {
    if (this.isDisconnected) return;
    this.disconnect();
    this.onEnd(this.hasSlept());
  };

  private hasSlept = () => Date.now() - this.lastBeat > SLEEP_THRESHOLD;

  private receive(text: string) {
    this.hasPong = true;
    if (text === 'pong') {
      RealtimeClient.hasPongs = true;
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
      // After a sleep, reconnect at once instead of waiting for missed pongs.
      if (this.hasSlept()) return this.end();
      this.lastBeat = Date.now();
      missedPongs = this.hasPong ? 0 : missedPongs + 1;
      if (missedPongs === (RealtimeClient.hasPongs ? MAX_MISSED_PONGS : MAX_MISSED_WITHOUT_SUPPORT))
        return this.end();
      this.hasPong = false;
      this.sendBack({ action: 'ping' });
      elapsed += PING_EVERY;
      if (elapsed === LIFETIME) this.end();
    }, PING_EVERY);
  }
}

/** The delay before reconnecting, doubled after each failure. */
const FIRST_DELAY = 5_000;
const MAX_DELAY = 120_000;

/** After this time, a connection counts as successful, and the delay starts from the beginning. */
const STABLE_AFTER = 60_000;

/** Reloads what may have changed while no events were received. */
const reloadMissed = () => {
  AppStore.dispatch({ type: 'USER_GET_USER_DETAILS' });
  AppStore.dispatch({ type: 'BOOKING_GET_MY_BOOKING' });
  AppStore.dispatch({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
  AppStore.dispatch({ type: 'BOOKING_GET_PLANNED_BOOKINGS' });
  AppStore.dispatch(notifications.actions.getAllNotifications({ again: true }));
  // Makes screens that wait for an immediate interpreter poll their booking.
  EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', {});
};

let client: RealtimeClient | undefined;
let stopListening = () => {};

export const closeChannel = () => {
  client?.disconnect();
  client = undefined;
  stopListening();
};

/**
 * Reloads after a reconnect. Bookings may have been completed meanwhile, so the history is reloaded
 * as well.
 */
const reloadAfterBreak = () => {
  reloadMissed();
  for (const type of historyLoadActions) AppStore.dispatch({ type } as Action);
};

const connect = (user: UserState, listener: Listener, failures: number, onJoined: () => void) => {
  client?.disconnect();
  let joinedAt = Infinity;
  const opened = new RealtimeClient(user.userDetails!.id, (hasSlept) => {
    const failed = Date.now() - joinedAt > STABLE_AFTER ? 0 : failures;
    const delay = hasSlept ? 0 : Math.min(FIRST_DELAY * 2 ** failed, MAX_DELAY);
    // Add jitter, so that clients don't all reconnect at once after an outage.
    const wait = delay * (0.5 + Math.random());
    setTimeout(
      () => client === opened && connect(user, listener, failed + 1, reloadAfterBreak),
      wait,
    );
  });
  client = opened;
  opened.onConnect().catch(() => {});
  opened.subscribe(() => {
    joinedAt = Date.now();
    onJoined();
  });
  opened.listen(listener);
};

/**
 * Opens the user's channel and closes the previous one. Reconnects whenever the connection is lost,
 * until `closeChannel` is called.
 */
export const openChannel = (user: UserState, listener: Listener) => {
  closeChannel();
  // Reload when the app returns to the foreground: the connection may have been lost unnoticed in
  // the background.
  stopListening = onForeground(reloadMissed);
  // The channel opens a few seconds after the first loads. Don't restart loads that are still
  // running.
  connect(user, listener, 0, () => {
    const { isFetching, isPotentialFetching } = AppStore.getState().bookings;
    if (!isFetching && !isPotentialFetching) reloadMissed();
  });
};
