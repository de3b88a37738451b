import { useState } from 'react';
import { SceneFrame, Spinner } from '@/components';
import { WebView } from '@/platform/webview';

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
