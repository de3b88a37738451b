import { AppStore, type Action } from '@/core/appStore';
import { Config } from '@/core/config';
import { EventBus } from '@/core/eventBus';
import type { Id } from '@/core/http/endpoints';
import { TokenStore } from '@/core/storage';
import { onForeground } from '@/platform/appState';
import { historyLoadActions } from '../bookings/workers/reloadLists';
import { notifications } from '../notifications';
import type { UserState } from '../user/slice';

type Message = { action: 'join' | 'ping'; channels?: string[]; data?: object };
type Listener = (name: string, data: any) => void;

const RETRY_EVERY = 3_000;
const ATTEMPTS = 5;
const PING_EVERY = 20_000;
/** After so many in a row nobody is there any more: who waits for an interpreter does so for three minutes. */
const MISSED_PONGS = 2;
/** Of a server that may not answer them at all. */
const NEVER_A_PONG = 11;
const LIFETIME = 720_000;
/**
 * Timers stand still while a phone sleeps: a heartbeat that is so late tells that it did. In a browser's
 * hidden tabs they still run once a minute.
 */
const SLEPT = 100_000;

/** The connection to the back-end's realtime channel, for one signed-in user. */
export class RealtimeClient {
  /** Whether this back-end answers pings. */
  static isAnswered = false;

  private connection: WebSocket | undefined;
  private heartbeat: ReturnType<typeof setInterval> | undefined;
  private listener: Listener | undefined;
  private hasPong = true;
  private beatAt = Infinity;
  private isLeft = false;

  constructor(
    private readonly userId: Id,
    /** Called once when the connection has ended by itself, for whatever reason. */
    private readonly onEnd = (_hasSlept: boolean) => {},
  ) {}

  async onConnect() {
    const token = await TokenStore.getUserToken();
    const { access_token = '' } = token instanceof Error ? {} : token;
    // Whoever signed out meanwhile must not be connected any more.
    if (this.isLeft) return;
    const { tenant } = AppStore.getState().user;
    const query = `token=${encodeURIComponent(access_token)}&tenant_id=${tenant.id}`;
    const connection = new WebSocket(`${Config.SOCKET_PATH}?${query}`);
    this.connection = connection;
    connection.onopen = () => {
      // Android doesn't close what is still connecting.
      if (this.isLeft) return connection.close();
      connection.onmessage = ({ data }) => this.hear(String(data));
      this.startHeartbeat();
    };
    // Without the channel lists are as fresh as their last load.
    connection.onerror = () => {};
    connection.onclose = this.end;
  }

  /** Asks for the user's events, which come from `onJoined` on. Without them this is as good as ended. */
  subscribe(onJoined = () => {}) {
    const channels = [`user.${this.userId}`];
    const join: Message = { action: 'join', channels, data: { user_id: this.userId } };
    this.sendBack(join, onJoined, this.end);
  }

  listen(listener: Listener) {
    this.listener = listener;
  }

  /** Sends as soon as the connection stands; gives up when it takes too long. */
  sendBack(message: Message, onSent = () => {}, onGivenUp = () => {}) {
    const text = JSON.stringify(message);
    let failures = 0;
    const timer = setInterval(() => {
      const isOpen = this.connection?.readyState === WebSocket.OPEN;
      if (isOpen) this.connection!.send(text);
      else failures += 1;
      if (isOpen || this.isLeft || failures === ATTEMPTS) clearInterval(timer);
      if (isOpen) onSent();
      else if (failures === ATTEMPTS) onGivenUp();
    }, RETRY_EVERY);
  }

  disconnect() {
    this.isLeft = true;
    clearInterval(this.heartbeat);
    this.connection?.close();
    this.connection = undefined;
    this.heartbeat = undefined;
    this.hasPong = true;
  }

  /** Not left to the connection, which may never notice that nobody is there any more. */
  private end = () => {
    if (this.isLeft) return;
    this.disconnect();
    this.onEnd(this.hasSlept());
  };

  private hasSlept = () => Date.now() - this.beatAt > SLEPT;

  private hear(text: string) {
    this.hasPong = true;
    if (text === 'pong') {
      RealtimeClient.isAnswered = true;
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
    let unanswered = 0;
    let elapsed = 0;
    this.beatAt = Date.now();
    this.heartbeat = setInterval(() => {
      // Whoever takes up the phone would look at old lists until the missed pongs are counted.
      if (this.hasSlept()) return this.end();
      this.beatAt = Date.now();
      unanswered = this.hasPong ? 0 : unanswered + 1;
      if (unanswered === (RealtimeClient.isAnswered ? MISSED_PONGS : NEVER_A_PONG))
        return this.end();
      this.hasPong = false;
      this.sendBack({ action: 'ping' });
      elapsed += PING_EVERY;
      if (elapsed === LIFETIME) this.end();
    }, PING_EVERY);
  }
}

/** How long to wait before the channel is opened again: twice as long after each failure. */
const FIRST_PAUSE = 5_000;
const LONGEST_PAUSE = 120_000;

/** A channel that stood for so long was not refused. */
const PROOF = 60_000;

/** Loads what events may have changed while nobody heard them. */
const catchUp = () => {
  AppStore.dispatch({ type: 'USER_GET_USER_DETAILS' });
  AppStore.dispatch({ type: 'BOOKING_GET_MY_BOOKING' });
  AppStore.dispatch({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
  AppStore.dispatch({ type: 'BOOKING_GET_PLANNED_BOOKINGS' });
  AppStore.dispatch(notifications.actions.getAllNotifications({ again: true }));
  // Whoever waits for an interpreter looks whether one has come.
  EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', {});
};

let client: RealtimeClient | undefined;
let stopLooking = () => {};

export const closeChannel = () => {
  client?.disconnect();
  client = undefined;
  stopLooking();
};

/** A phone that was put away has slept through more: bookings may be over. */
const comeBack = () => {
  catchUp();
  for (const type of historyLoadActions) AppStore.dispatch({ type } as Action);
};

const connect = (user: UserState, listener: Listener, failures = 0, onJoined = () => {}) => {
  client?.disconnect();
  let joinedAt = Infinity;
  const opened = new RealtimeClient(user.userDetails!.id, (hasSlept) => {
    const failed = Date.now() - joinedAt > PROOF ? 0 : failures;
    const pause = hasSlept ? 0 : Math.min(FIRST_PAUSE * 2 ** failed, LONGEST_PAUSE);
    // Left to chance: after an outage, all phones would return at once.
    const wait = pause * (0.5 + Math.random());
    setTimeout(() => client === opened && connect(user, listener, failed + 1, comeBack), wait);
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
 * Opens the user's channel in place of the one before. Connections end, by their age or with the
 * network, while people wait for an interpreter: it is opened again until it is closed here.
 */
export const openChannel = (user: UserState, listener: Listener) => {
  closeChannel();
  // While the app lies behind others, a channel may have died without a sign.
  stopLooking = onForeground(catchUp);
  // It stands some seconds after the first loads; one that is still on its way would begin anew.
  connect(user, listener, 0, () => {
    const { isFetching, isPotentialFetching } = AppStore.getState().bookings;
    if (!isFetching && !isPotentialFetching) catchUp();
  });
};
