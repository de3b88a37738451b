import { askPermissions, type PermissionRationale } from './androidPermissions';

/** The states of a call, named like in PJSIP. */
export type SipCallState =
  | 'PJSIP_INV_STATE_CALLING'
  | 'PJSIP_INV_STATE_EARLY'
  | 'PJSIP_INV_STATE_CONNECTING'
  | 'PJSIP_INV_STATE_CONFIRMED'
  | 'PJSIP_INV_STATE_DISCONNECTED';

export interface SipCall {
  id: number;
  state: SipCallState;
  /**
   * Why the call ended: the line was busy, or the connection was lost. Null for any other reason.
   */
  lastStatusCode: 'PJSIP_SC_BUSY_HERE' | 'PJSIP_SC_REQUEST_TIMEOUT' | null;
  speaker: boolean;
  muted: boolean;
}

export interface SipAccount {
  id: number;
  /** Whether the SIP server has accepted the account, so that it can make calls. */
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
  /** Signs in to the phone line. Fails if the SIP server rejects the account. */
  createAccount(details: SipAccountDetails): Promise<SipAccount>;
  /** Calls a number. Fails if the app can't use a microphone. */
  call(account: SipAccount, destination: string): Promise<SipCall>;
  useSpeaker(call: SipCall): Promise<void>;
  useEarpiece(call: SipCall): Promise<void>;
  mute(call: SipCall): Promise<void>;
  unmute(call: SipCall): Promise<void>;
  hangUp(call: SipCall): Promise<void>;
  /** Hangs up and disconnects from the SIP server. This also happens when a call ends. */
  stop(): void;
}

/**
 * Creates a SIP client for one call. `line` is the WebSocket URL of the phone line. The client is
 * lazy-loaded, as most visits have no call.
 */
export async function startEndpoint(line: string, events: SipEvents): Promise<SipEndpoint> {
  const { createSipClient } = await import('./sipClient');
  return createSipClient(line, events);
}

/**
 * Requests the microphone in advance. Browsers would otherwise ask at the beginning of the call,
 * when the user may not be looking.
 */
async function requestMicrophone(): Promise<boolean> {
  // Skip this on native, where `navigator.mediaDevices` is undefined until the call loads WebRTC.
  const devices = (navigator as Partial<Navigator>).mediaDevices;
  if (!devices) return true;
  try {
    const stream = await devices.getUserMedia({ audio: true });
    for (const track of stream.getTracks()) track.stop();
    return true;
  } catch {
    return false;
  }
}

/**
 * Requests the permissions for a call: phone state and microphone. Returns false if one is denied,
 * or if the brand has no phone line.
 */
export async function askSipPermission(
  line: string | undefined,
  rationale?: PermissionRationale,
): Promise<boolean> {
  if (!line) return false;
  const isGranted = await askPermissions(['READ_PHONE_STATE', 'RECORD_AUDIO'], rationale);
  return isGranted && requestMicrophone();
}
