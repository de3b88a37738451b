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
  /** Why it ended, unless one of the two hung up: the line was busy, or the connection broke. */
  lastStatusCode: 'PJSIP_SC_BUSY_HERE' | 'PJSIP_SC_REQUEST_TIMEOUT' | null;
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
  /** Fails when the line doesn't let the account in. */
  createAccount(details: SipAccountDetails): Promise<SipAccount>;
  /** Fails without a microphone. */
  call(account: SipAccount, destination: string): Promise<SipCall>;
  useSpeaker(call: SipCall): Promise<void>;
  useEarpiece(call: SipCall): Promise<void>;
  mute(call: SipCall): Promise<void>;
  unmute(call: SipCall): Promise<void>;
  hangUp(call: SipCall): Promise<void>;
  /** Hangs up and leaves the line, which the end of a call does as well. */
  stop(): void;
}

/** Gets a telephone for one call over the line whose web socket this is. Most visits never need one. */
export async function startEndpoint(line: string, events: SipEvents): Promise<SipEndpoint> {
  const { openTelephone } = await import('./sipClient');
  return openTelephone(line, events);
}

/** Browsers ask by themselves, but only when the call begins: by then the user may look elsewhere. */
async function askBrowser(): Promise<boolean> {
  // Phones have none of this before their first call.
  const devices = (navigator as Partial<Navigator>).mediaDevices;
  if (!devices) return true;
  try {
    const sound = await devices.getUserMedia({ audio: true });
    for (const track of sound.getTracks()) track.stop();
    return true;
  } catch {
    return false;
  }
}

/** Asks for what a call over this line needs: the phone's state and the microphone. Without a line, for nothing. */
export async function askSipPermission(
  line: string | undefined,
  rationale?: PermissionRationale,
): Promise<boolean> {
  if (!line) return false;
  const isGranted = await askPermissions(['READ_PHONE_STATE', 'RECORD_AUDIO'], rationale);
  return isGranted && askBrowser();
}
