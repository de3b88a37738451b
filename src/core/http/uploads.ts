import type { OnSent } from '@/platform/files';

type Upload = { sent: number; total: number; isFinished?: boolean };

let current: Upload[] = [];
const listeners = new Set<() => void>();

const sumOf = (part: 'sent' | 'total') => current.reduce((sum, upload) => sum + upload[part], 0);

export const uploads = {
  async watch<Result>(send: (onSent: OnSent) => Promise<Result>): Promise<Result> {
    const upload: Upload = { sent: 0, total: 0 };
    current = [...current, upload];
    const update = (changes: Partial<Upload>) => {
      Object.assign(upload, changes);
      // Keep finished uploads in the sum until all are finished. Otherwise the percentage would
      // drop.
      if (current.every(({ isFinished }) => isFinished)) current = [];
      for (const listener of listeners) listener();
    };
    try {
      return await send((sent, total) => update({ sent, total }));
    } finally {
      update({ isFinished: true });
    }
  },

  /** The progress in whole per cent. Undefined before the first bytes are sent. */
  percent(): number | undefined {
    const sent = sumOf('sent');
    return sent ? Math.floor((100 * sent) / sumOf('total')) : undefined;
  },

  subscribe(listener: () => void) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};
