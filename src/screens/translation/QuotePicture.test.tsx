import type { RefObject } from 'react';
import { waitFor } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { downloadFolder, readBase64 } from '@/platform/files';
import { mockDevice } from '@/platform/testing/mockDevice';
import { QuotePicture } from './QuotePicture';

const mockPng = btoa('PNG');

jest.mock('react-native-svg', () => ({
  ...jest.requireActual('react-native-svg'),
  __esModule: true,
  default({ ref }: { ref: RefObject<object> }) {
    ref.current = { toDataURL: (callback: (base64: string) => void) => callback(mockPng) };
    return null;
  },
}));

test("saves the quote in the user's downloads, and opens it", async () => {
  const onSaved = jest.fn();
  await render(<QuotePicture lines={[{ kind: 'note', text: 'Estimated' }]} onSaved={onSaved} />);
  await waitFor(() => expect(onSaved).toHaveBeenCalled());
  const [path] = mockDevice.viewed;
  expect(path).toContain(`${downloadFolder}/${Config.APP_NAME}/BookingPriceQuote-`);
  expect(await readBase64(path)).toBe(mockPng);
});
