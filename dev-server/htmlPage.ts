/**
 * Builds HTML pages as strings: `createHtmlPage` wraps content in a styled document and passes the
 * title through `escapeHtml`, which writes special characters as numeric references, so `<`
 * becomes `&#60;`.
 */
export const escapeHtml = (text: string) =>
  text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/**
 * This is bare script code without a `<script>` tag. Strings are posted unchanged, other messages
 * as JSON.
 */
export const postToAppScript = `
  // Native apps receive messages through the web view, the web app through the parent window.
  const postToApp = (message) => {
    const text = typeof message === 'string' ? message : JSON.stringify(message);
    if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage(text);
    else parent.postMessage(text, '*');
  };`;

/**
 * Only `title` is escaped. `content` goes in as markup, so callers escape the texts in it
 * themselves.
 */
export const createHtmlPage = (language: string, title: string, content: string) => `<!doctype html>
<html lang="${language}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(title)}</title>
<style>
  body { font: 17px/1.5 system-ui, sans-serif; max-width: 600px; margin: 0 auto; padding: 24px; color: #24313f }
  h1 { font-size: 24px }
  textarea { box-sizing: border-box; width: 100%; height: 200px; padding: 12px; font: inherit }
  button { font: inherit; margin: 12px 8px 0 0; padding: 10px 18px; border: 1px solid; border-radius: 10px; background: none }
  button.main { color: #fff; background: #24313f }
  dt { font-weight: 600 } dd { margin: 0 0 14px }
</style>
${content}
</html>`;
