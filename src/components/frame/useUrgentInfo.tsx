import { useEffect, useReducer, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { blogs as blogsModule } from '@/store/blogs';
import { useActions, useStore } from '@/store/kit/useStore';
import { useSceneEvent } from '../basics/inFront';
import { notifyOverlayClosed, useJustOpened } from '../overlays/doubleTaps';
import { UrgentInfoBox } from './UrgentInfoBox';

/**
 * An urgent announcement that covers the content moves above the title bar when the user hasn't
 * touched the screen for this time.
 */
const QUIET_MS = 3000;

/**
 * Places the urgent announcement on a screen. If it was loaded before the screen opened, it is
 * above the title bar. If it arrives later, it first covers the content: moving the layout could
 * make the user press the wrong button.
 */
export function useUrgentInfo(isHidden: boolean) {
  const { urgentInfo, isClosed } = useStore(({ blogs }) => ({
    urgentInfo: blogs.urgentInfo,
    isClosed: blogs.isUrgentInfoClosed,
  }));
  const { setIsUrgentInfoClosed } = useActions(blogsModule);
  const isShown = !isHidden && hasFields(urgentInfo) && !isClosed;
  const [isAboveTitle, setAboveTitle] = useState(isShown);
  if (isAboveTitle && !isShown) setAboveTitle(false);
  useSceneEvent('focus', () => setAboveTitle(isShown));

  const isCovering = isShown && !isAboveTitle;
  const [touches, countTouch] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    if (!isCovering) return;
    const timer = setTimeout(() => {
      setAboveTitle(true);
      // The announcement now pushes the content down: ignore presses for a moment, because they
      // could hit the wrong button.
      notifyOverlayClosed();
    }, QUIET_MS);
    return () => clearTimeout(timer);
  }, [isCovering, touches]);

  const box = isShown && (
    <UrgentInfoBox
      title={urgentInfo.title}
      message={urgentInfo.critical_message}
      onOpen={() => {
        // Move it now: if it moved when the user returns, it would lose the focus.
        setAboveTitle(true);
        Router.open('announcementFullView', { blog: urgentInfo });
      }}
      onClose={() => {
        setIsUrgentInfoClosed(true);
        notifyOverlayClosed();
      }}
    />
  );
  return {
    boxAboveTitle: isAboveTitle && box,
    boxOverContent: isCovering && <OverContent>{box}</OverContent>,
    /**
     * Pass this function as `onStartShouldSetResponderCapture`. The announcement covers the content
     * until the user stops touching the screen, and then moves above the title bar.
     */
    onTouch: () => {
      if (isCovering) countTouch();
      return false;
    },
  };
}

/**
 * Shows the urgent announcement over the content. At first, it ignores presses: they were meant for
 * the content that it now covers.
 */
const OverContent = ({ children }: { children: ReactNode }) => (
  <View style={[styles.overContent, useJustOpened() && styles.ignoresPresses]}>{children}</View>
);

const styles = StyleSheet.create({
  overContent: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 1 },
  ignoresPresses: { pointerEvents: 'none' },
});
