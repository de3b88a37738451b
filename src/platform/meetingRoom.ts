/** The address of a meeting room; null when it is none that can be opened. */
export function meetingRoom(url: string): URL | null {
  try {
    const room = new URL(url);
    // Rooms are opened by their name, which not every path can be read as.
    decodeURIComponent(room.pathname);
    return /^https?:$/.test(room.protocol) ? room : null;
  } catch {
    return null;
  }
}
