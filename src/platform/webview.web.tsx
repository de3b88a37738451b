import { useEffect, useRef } from 'react';

import type { WebViewProps } from './webview';

/** A page of the app's own gets an origin of its own too, so that its scripts can't reach the app. */
const addressOf = (source: WebViewProps['source']) =>
  'uri' in source ? source.uri : `data:text/html;charset=utf-8,${encodeURIComponent(source.html)}`;

export function WebView({ source, title, onMessage, onLoading }: WebViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const address = addressOf(source);

  useEffect(() => {
    const hear = ({ source: sender, data, origin }: MessageEvent) => {
      if (sender === frame.current?.contentWindow && typeof data === 'string')
        onMessage?.(data, origin);
    };
    window.addEventListener('message', hear);
    return () => window.removeEventListener('message', hear);
  }, [onMessage]);

  const report = useRef(onLoading);
  useEffect(() => {
    report.current = onLoading;
  });
  useEffect(() => {
    // What it gives is none of the effect's: React would call it when the page is left.
    report.current?.(true);
  }, [address]);

  return (
    <iframe
      ref={frame}
      src={address}
      title={title}
      onLoad={() => onLoading?.(false)}
      allow="autoplay *; clipboard-write *"
      style={{ border: 0, flex: 1, width: '100%', height: '100%' }}
    />
  );
}
