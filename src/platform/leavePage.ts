let isIntended = false;

/**
 * Makes the browser ask before the user reloads or closes the page, as long as the condition is
 * true. Returns a function to stop this.
 */
export function confirmLeaving(isNeeded: () => boolean): () => void {
  const confirm = (event: BeforeUnloadEvent) => {
    if (!isIntended && isNeeded()) event.preventDefault();
  };
  window.addEventListener('beforeunload', confirm);
  return () => window.removeEventListener('beforeunload', confirm);
}

export function reloadPage() {
  isIntended = true;
  window.location.reload();
}

/**
 * Opens another app, such as the one for calls or mails. The page stays open, but browsers send
 * `beforeunload` for these URLs too.
 */
export function openAppUrl(url: string) {
  isIntended = true;
  window.location.assign(url);
  setTimeout(() => {
    isIntended = false;
  }, 1000);
}
