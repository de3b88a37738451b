import type { PermissionRationale } from '../androidPermissions';
import type { SipAccountDetails, SipCall, SipCallState, SipEndpoint, SipEvents } from '../sip';

const newCall: SipCall = {
  id: 1,
  state: 'PJSIP_INV_STATE_CALLING',
  lastStatusCode: null,
  speaker: false,
  muted: false,
};

/** Replaces the phone line. It accepts every account, and tests control its calls with `report`. */
export const sipLine = {
  permission: true,
  rationales: [] as (PermissionRationale | undefined)[],
  account: undefined as SipAccountDetails | undefined,
  called: [] as string[],
  current: newCall,
  events: undefined as SipEvents | undefined,

  report(state: SipCallState, more: Partial<SipCall> = {}) {
    sipLine.current = { ...sipLine.current, state, ...more };
    const hasEnded = state === 'PJSIP_INV_STATE_DISCONNECTED';
    sipLine.events![hasEnded ? 'onCallEnded' : 'onCallChanged'](sipLine.current);
  },

  reset() {
    Object.assign(sipLine, { permission: true, account: undefined });
    Object.assign(sipLine, { rationales: [], called: [], current: newCall, events: undefined });
  },
};

const change = (more: Partial<SipCall>) => async (call: SipCall) =>
  sipLine.report(call.state, more);

const endpoint: SipEndpoint = {
  async createAccount(details) {
    sipLine.account = details;
    // Report the registration several times, as SIP clients do.
    for (const registered of [false, true, true])
      sipLine.events!.onRegistration({ id: 1, registered });
    return { id: 1, registered: true };
  },
  async call(_account, destination) {
    sipLine.called.push(destination);
    sipLine.report('PJSIP_INV_STATE_CALLING');
    return sipLine.current;
  },
  useSpeaker: change({ speaker: true }),
  useEarpiece: change({ speaker: false }),
  mute: change({ muted: true }),
  unmute: change({ muted: false }),
  hangUp: async () => sipLine.report('PJSIP_INV_STATE_DISCONNECTED'),
  stop: () => sipLine.called.length && sipLine.report('PJSIP_INV_STATE_DISCONNECTED'),
};

export async function startEndpoint(_line: string, events: SipEvents): Promise<SipEndpoint> {
  sipLine.events = events;
  return { ...endpoint };
}

export async function askSipPermission(
  _line: string | undefined,
  rationale?: PermissionRationale,
): Promise<boolean> {
  sipLine.rationales.push(rationale);
  return sipLine.permission;
}
