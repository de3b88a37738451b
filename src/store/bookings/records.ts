/** The back-end's booking, kept and passed around as it is sent. */
export type Booking = {
  id: number;
  type: string;
  status_id: number;
  status?: { code: string; name: string };
  is_immediate?: boolean;
  /** Local date and time, "YYYY-MM-DD HH:mm:ss". */
  due?: string;
  /** Minutes. */
  duration?: number;
  assigned_translator?: { translator_id: number | string; [field: string]: any } | null;
  customer?: Record<string, any> | Record<string, any>[] | null;
  [field: string]: any;
};

/** An account at the partner's telephone line, and the number to call from it. */
export type SipRecord = {
  sip: { username: string; host: string; secret: string; [field: string]: any };
  extension: string;
};
