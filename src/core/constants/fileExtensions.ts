/** Documents whose words the back-end can count. Case matters in all these lists. */
export const DOCUMENTS: readonly string[] = [
  '.pdf',
  '.docx',
  '.doc',
  '.ppt',
  '.pptx',
  '.txt',
  '.xls',
  '.xlsx',
  '.csv',
];

export const IMAGES: readonly string[] = ['.JPEG', '.jpg', '.png'];

export const AUDIOS: readonly string[] = ['.mp3', '.m4a', '.flac', '.mp4', '.wav', '.wma', '.aac'];

export const VIDEOS: readonly string[] = [
  '.mp4',
  '.mov',
  '.avi',
  '.wmv',
  '.avchd',
  '.webm',
  '.flv',
];
