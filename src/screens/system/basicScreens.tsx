import { useState } from 'react';
import { EmptyState, LightBoxModal, SceneFrame, Spinner } from '@/components';
import { get } from '@/i18n';
import { WebView } from '@/platform/webview';

type BrokenScreenProps = { onRetry: () => void };

/** Replaces a screen that threw an error while rendering. */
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

export function Browser({ url }: { url: string }) {
  const [isLoading, setLoading] = useState(false);
  return (
    <SceneFrame title={url} isTitleTranslationCode={false} titleTag="h4">
      <WebView source={{ uri: url.trim() }} title={url} onLoading={setLoading} />
      <Spinner visible={isLoading} />
    </SceneFrame>
  );
}

/**
 * Covers the screen while a link or notification is loading. The code that opens it also closes it.
 */
export const LoadingScreen = (props: object) => (
  <LightBoxModal>
    <Spinner visible {...props} />
  </LightBoxModal>
);
