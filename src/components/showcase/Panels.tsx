/*
 * Shows two kinds of panels that come up over the screen, and a phone number. They are controlled
 * differently: `Sheet` opens and closes its panel through a handle, while `Panel` opens it through
 * state and closes it through a handle.
 */
import { useRef, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import type { Example } from '.';
import { BottomSheet, type BottomSheetHandle } from '../overlays/BottomSheet';
import { SlidingUpPanel, type SlidingUpPanelHandle } from '../overlays/SlidingUpPanel';
import { Button } from '../basics/Button';
import { ContactNumber } from '../basics/ContactNumber';
import { ListItem } from '../lists/ListItem';
import { Text } from '../basics/Text';

function Sheet() {
  // React fills this once the sheet is mounted; the `?.` covers the time before.
  const sheet = useRef<BottomSheetHandle>(null);
  return (
    <>
      <Button title="Open the sheet" textColor="light" onPress={() => sheet.current?.open()} />
      <BottomSheet label="Sheet" ref={sheet} height={330}>
        <ListItem title="Thursday, 09:00" onPress={() => sheet.current?.close()} />
        <ListItem title="Friday, 13:00" onPress={() => sheet.current?.close()} />
      </BottomSheet>
    </>
  );
}

function Panel({ isFull }: { isFull?: boolean }) {
  // Places the upper edge 450 above the bottom of the window: in a window 800 high, `top` is 350.
  // Since this comes from a hook, it follows a rotation of the device.
  const { height } = useWindowDimensions();
  const panel = useRef<SlidingUpPanelHandle>(null);
  // Goes back to false only in the `onClose` prop. If that were dropped, the button would set true
  // again, which changes nothing, and the panel could not be opened a second time.
  const [isVisible, setVisible] = useState(false);
  return (
    <>
      <Button title="Open the panel" textColor="light" onPress={() => setVisible(true)} />
      <SlidingUpPanel
        label="Panel"
        visible={isVisible}
        height={isFull ? undefined : 450}
        top={height - 450}
        closeTitle={isFull ? undefined : ''}
        onClose={() => setVisible(false)}
        onRef={(handle) => {
          // The braces keep the arrow function from returning the assigned handle.
          panel.current = handle;
        }}
      >
        <ListItem title="Anna Andersson" onPress={() => panel.current?.onClose()} />
      </SlidingUpPanel>
    </>
  );
}

/**
 * With `isFull` the panel gets neither a height nor a closing title; without it, the height is 450
 * and the title is an empty text.
 */
export default [
  { title: 'Bottom sheet', render: Sheet },
  { title: 'Sliding panel', render: () => <Panel /> },
  { title: 'Panel without a height', render: () => <Panel isFull /> },
  {
    title: 'A phone number',
    render: () => (
      <>
        <Text>Mobile</Text>
        <ContactNumber number="+46 70 174 06 05" />
      </>
    ),
  },
] satisfies Example[];
