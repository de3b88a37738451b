import { useState } from 'react';
import { EmptyState, LightBoxModal, SceneFrame, Spinner } from '@/components';
import { get } from '@/i18n';
import { WebView } from '@/platform/webview';

type BrokenScreenProps = { onRetry: () => void };

/** Stands where a screen could not be drawn; the rest of the app goes on around it. */
export const BrokenScreen = ({ onRetry }: BrokenScreenProps) => (
  <SceneFrame>
    <EmptyState
      icon="alert-circle-outline"
      text={get('SOMETHING_WENT_WRONG')}
      buttonTitle="OK"
      onPress={onRetry}
    />
  </SceneFrame>
);

/** A page of the web inside the app, under its address. */
export function Browser({ url }: { url: string }) {
  const [isLoading, setLoading] = useState(false);
  return (
    <SceneFrame title={url} isTitleTranslationCode={false} titleTag="h4">
      <WebView source={{ uri: url.trim() }} title={url} onLoading={setLoading} />
      <Spinner visible={isLoading} />
    </SceneFrame>
  );
}

/** Shown while a link or a notification is being followed; whoever opened it closes it. */
export const LoadingScreen = (props: object) => (
  <LightBoxModal>
    <Spinner visible {...props} />
  </LightBoxModal>
);
