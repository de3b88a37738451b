import { useLayoutEffect, useRef } from 'react';
import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { blogs as blogsModule } from '@/store/blogs';
import { useActions, useStore } from '@/store/kit/useStore';
import { notifyOverlayClosed } from '../overlays/doubleTaps';
import { UrgentInfoBox } from './UrgentInfoBox';

/** The urgent announcement above the title bar, until the user closes it. */
export function useUrgentInfo(isHidden: boolean) {
  const { urgentInfo, isClosed } = useStore(({ blogs }) => ({
    urgentInfo: blogs.urgentInfo,
    isClosed: blogs.isUrgentInfoClosed,
  }));
  const { setIsUrgentInfoClosed } = useActions(blogsModule);
  const isShown = !isHidden && hasFields(urgentInfo) && !isClosed;
  const shownId = isShown ? urgentInfo.id : undefined;
  const lastId = useRef(shownId);
  useLayoutEffect(() => {
    // The content has moved up or down: ignore presses for a moment, because they could hit the
    // wrong button.
    if (shownId !== lastId.current) notifyOverlayClosed();
    lastId.current = shownId;
  }, [shownId]);

  return (
    isShown && (
      <UrgentInfoBox
        title={urgentInfo.title}
        message={urgentInfo.critical_message}
        onOpen={() => Router.open('announcementFullView', { blog: urgentInfo })}
        onClose={() => setIsUrgentInfoClosed(true)}
      />
    )
  );
}
