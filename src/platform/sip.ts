import { askPermissions, type PermissionRationale } from './androidPermissions';

/** The states of a call, by the names that SIP kits built on PJSIP give them. */
export type SipCallState =
  | 'PJSIP_INV_STATE_CALLING'
  | 'PJSIP_INV_STATE_EARLY'
  | 'PJSIP_INV_STATE_CONNECTING'
  | 'PJSIP_INV_STATE_CONFIRMED'
  | 'PJSIP_INV_STATE_DISCONNECTED';

export interface SipCall {
  id: number;
  state: SipCallState;
  /** The last answer of the line, such as "PJSIP_SC_BUSY_HERE". */
  lastStatusCode: string | null;
  speaker: boolean;
  muted: boolean;
}

export interface SipAccount {
  id: number;
  /** Whether the line knows the account, so that it can call. */
  registered: boolean;
}

export interface SipAccountDetails {
  name: string;
  username: string;
  domain: string;
  password: string;
  transport: 'TLS';
}

export interface SipEvents {
  onRegistration(account: SipAccount): void;
  onCallChanged(call: SipCall): void;
  onCallEnded(call: SipCall): void;
}

export interface SipEndpoint {
  createAccount(details: SipAccountDetails): Promise<SipAccount>;
  call(account: SipAccount, destination: string): Promise<SipCall>;
  useSpeaker(call: SipCall): Promise<void>;
  useEarpiece(call: SipCall): Promise<void>;
  mute(call: SipCall): Promise<void>;
  unmute(call: SipCall): Promise<void>;
  hangUp(call: SipCall): Promise<void>;
}

/**
 * Whether this device can place SIP calls over TLS. None can today: the kits for it are no longer
 * kept, and those that are speak only to lines with a web socket.
 */
export function isAvailable(): boolean {
  return false;
}

export function startEndpoint(_events: SipEvents): Promise<SipEndpoint> {
  return Promise.reject(new Error('This device can not place calls over the internet'));
}

/** Asks for what a call needs: the phone's state and the microphone. */
export function askSipPermission(rationale?: PermissionRationale): Promise<boolean> {
  return askPermissions(['READ_PHONE_STATE', 'RECORD_AUDIO'], rationale);
}
