import { useEffect, useRef } from 'react';

import type { WebViewProps } from './webview';

/** HTML is loaded by a data URL, which has its own origin: its scripts can't access the app. */
const urlOf = (source: WebViewProps['source']) =>
  'uri' in source ? source.uri : `data:text/html;charset=utf-8,${encodeURIComponent(source.html)}`;

/**
 * Whether the server responds at all. The app can't read the response or its status, because the
 * page belongs to another site.
 */
const isReachable = (url: string) =>
  fetch(url, { method: 'HEAD', mode: 'no-cors' }).then(
    () => true,
    () => false,
  );

export function WebView({ source, title, onMessage, onLoading, onError }: WebViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const url = urlOf(source);

  useEffect(() => {
    const onMessageEvent = ({ source: sender, data, origin }: MessageEvent) => {
      if (sender === frame.current?.contentWindow && typeof data === 'string')
        onMessage?.(data, origin);
    };
    window.addEventListener('message', onMessageEvent);
    return () => window.removeEventListener('message', onMessageEvent);
  }, [onMessage]);

  const report = useRef(onLoading);
  useEffect(() => {
    report.current = onLoading;
  });
  useEffect(() => {
    // Don't return the result of the callback: React would call it as the cleanup.
    report.current?.(true);
  }, [url]);

  const finishLoading = async () => {
    onLoading?.(false);
    // Browsers also fire `load` when they show their own page for a network error.
    if (onError && 'uri' in source && !(await isReachable(url))) onError('Unreachable');
  };

  return (
    <iframe
      ref={frame}
      src={url}
      title={title}
      onLoad={() => void finishLoading()}
      allow="autoplay *; clipboard-write *"
      style={{ border: 0, flex: 1, width: '100%', height: '100%' }}
    />
  );
}
