import { createContext, use, useMemo, useState, type ReactNode } from 'react';

type CallContextValue = {
  isOpen: boolean;
  isMinimized: boolean;
  openCall: () => void;
  onMinimize: () => void;
  onFullView: () => void;
  setOpen: (isOpen: boolean) => void;
  setMinimized: (isMinimized: boolean) => void;
};

const CallContext = createContext<CallContextValue | null>(null);

/**
 * The state of a call that is part of a screen's content. No screen contains a call today: the call
 * overlay keeps its state in the store.
 */
export const CallProvider = ({ children }: { children: ReactNode }) => {
  const [isOpen, setOpen] = useState(true);
  const [isMinimized, setMinimized] = useState(false);
  const value = useMemo(
    () => ({
      isOpen,
      isMinimized,
      openCall: () => setOpen(true),
      onMinimize: () => setMinimized(true),
      onFullView: () => setMinimized(false),
      setOpen,
      setMinimized,
    }),
    [isOpen, isMinimized],
  );
  return <CallContext value={value}>{children}</CallContext>;
};

export const useCallContext = () => {
  const call = use(CallContext);
  if (!call) throw new Error('useCallContext must be used within a CallProvider');
  return call;
};
