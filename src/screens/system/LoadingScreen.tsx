import { LightBoxModal, Spinner } from '@/components';

/** Shown while a link or a notification is being followed; whoever opened it closes it. */
export const LoadingScreen = (props: object) => (
  <LightBoxModal>
    <Spinner visible {...props} />
  </LightBoxModal>
);
