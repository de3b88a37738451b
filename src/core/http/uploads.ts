import type { OnSent } from '@/platform/files';

type Upload = { sent: number; total: number; isOver?: boolean };

let current: Upload[] = [];
const listeners = new Set<() => void>();

const sumOf = (part: 'sent' | 'total') => current.reduce((sum, upload) => sum + upload[part], 0);

/** How far the files are that are on their way to the storage. */
export const uploads = {
  /** Notes what an upload says of itself. */
  async watch<Answer>(send: (onSent: OnSent) => Promise<Answer>): Promise<Answer> {
    const upload: Upload = { sent: 0, total: 0 };
    current = [...current, upload];
    const change = (changes: Partial<Upload>) => {
      Object.assign(upload, changes);
      // Those that are over count until all are, or what is shown would go back.
      if (current.every(({ isOver }) => isOver)) current = [];
      for (const hear of listeners) hear();
    };
    try {
      return await send((sent, total) => change({ sent, total }));
    } finally {
      change({ isOver: true });
    }
  },

  /** In whole per cent of their bytes; undefined while nothing is known to have gone. */
  percent(): number | undefined {
    const sent = sumOf('sent');
    return sent ? Math.floor((100 * sent) / sumOf('total')) : undefined;
  },

  subscribe(hear: () => void) {
    listeners.add(hear);
    return () => void listeners.delete(hear);
  },
};
