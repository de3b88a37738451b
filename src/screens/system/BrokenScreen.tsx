import { SceneFrame, EmptyState } from '@/components';
import { get } from '@/i18n';

type Props = { onRetry: () => void };

/** Stands where a screen could not be drawn; the rest of the app goes on around it. */
export const BrokenScreen = ({ onRetry }: Props) => (
  <SceneFrame>
    <EmptyState
      icon="alert-circle-outline"
      text={get('SOMETHING_WENT_WRONG')}
      buttonTitle="OK"
      onPress={onRetry}
    />
  </SceneFrame>
);
