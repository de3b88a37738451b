import { DashboardContainer, EmptyState } from '@/components';
import { get } from '@/i18n';

type Props = { title?: string; mainScene?: boolean; onRetry: () => void };

/** Stands where a screen could not be drawn; the rest of the app goes on around it. */
export const BrokenScreen = ({ title, mainScene, onRetry }: Props) => (
  <DashboardContainer title={title} mainScene={mainScene} showHeaderBar onMenu={mainScene}>
    <EmptyState
      icon="alert-circle-outline"
      text={get('SOMETHING_WENT_WRONG')}
      buttonTitle="OK"
      onPress={onRetry}
    />
  </DashboardContainer>
);
