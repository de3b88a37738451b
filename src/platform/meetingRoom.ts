export function meetingRoom(url: string): URL | null {
  try {
    const room = new URL(url);
    // Throws an error for invalid escapes such as "%x", which `meetingPage` couldn't decode either.
    decodeURIComponent(room.pathname);
    return /^https?:$/.test(room.protocol) ? room : null;
  } catch {
    return null;
  }
}
