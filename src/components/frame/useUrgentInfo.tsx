import { hasFields } from '@/core/hasFields';
import { Router } from '@/core/router';
import { blogs as blogsModule } from '@/store/blogs';
import { useActions, useStore } from '@/store/kit/useStore';
import { UrgentInfoBox } from './UrgentInfoBox';

/** The urgent announcement above the title bar, until the user closes it. */
export function useUrgentInfo(isHidden: boolean) {
  const { urgentInfo, isClosed } = useStore(({ blogs }) => ({
    urgentInfo: blogs.urgentInfo,
    isClosed: blogs.isUrgentInfoClosed,
  }));
  const { setIsUrgentInfoClosed } = useActions(blogsModule);
  if (isHidden || isClosed || !hasFields(urgentInfo)) return undefined;
  const box = (
    <UrgentInfoBox
      title={urgentInfo.title}
      message={urgentInfo.critical_message}
      onOpen={() => Router.open('announcementFullView', { blog: urgentInfo })}
      onClose={() => setIsUrgentInfoClosed(true)}
    />
  );
  return { id: urgentInfo.id, box };
}
