import {
  createContext,
  useContext,
  useImperativeHandle,
  useRef,
  useState,
  type ComponentRef,
  type ReactNode,
  type Ref,
} from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { theme } from '@/core/theme';
import { PressArea } from '../basics/PressArea';
import { Overlay } from './Overlay';
import { useWindowInsets } from './WindowInsets';

type OpenMenu = {
  label: string;
  width: number;
  content: ReactNode;
  /** The position of the button that has opened the menu. */
  button: { x: number; y: number; width: number; height: number };
};
type MenuHost = { open(menu: OpenMenu): void; close(): void };

const HostContext = createContext<MenuHost>({ open: () => {}, close: () => {} });

/** The minimum distance between the menu and the edges of the screen. */
const MARGIN = 8;

const keepOnScreen = (start: number, length: number, screenLength: number) =>
  Math.max(MARGIN, Math.min(start, screenLength - length - MARGIN));

export function PopupMenuProvider({ children }: { children: ReactNode }) {
  const [menu, setMenu] = useState<OpenMenu>();
  const [host] = useState<MenuHost>(() => ({ open: setMenu, close: () => setMenu(undefined) }));
  return (
    <HostContext value={host}>
      {children}
      {menu && <Menu {...menu} onClose={host.close} />}
    </HostContext>
  );
}

function Menu({ label, width, content, button, onClose }: OpenMenu & { onClose: () => void }) {
  const screen = useWindowDimensions();
  const { bottom } = useWindowInsets();
  const [height, setHeight] = useState(0);
  return (
    <Overlay visible label={label} animationType="fade" onEscape={onClose} onBack={onClose}>
      <View
        role="menu"
        aria-label={label}
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        style={[
          styles.panel,
          {
            width,
            left: keepOnScreen(button.x + button.width - width, width, screen.width),
            top: keepOnScreen(button.y + button.height + 4, height, screen.height - bottom),
          },
        ]}
      >
        {content}
      </View>
      {/*
       * Render the backdrop after the menu: React Native Web focuses the first element of a modal,
       * and the Enter key would press the backdrop.
       */}
      <Pressable aria-hidden tabIndex={-1} style={styles.backdrop} onPress={onClose} />
    </Overlay>
  );
}

export type PopupMenuHandle = { close(): void };

type Props = {
  label: string;
  trigger: ReactNode;
  /** Renders the entries. Each has to call `close` when it is pressed. */
  children: (close: () => void) => ReactNode;
  width: number;
  ref?: Ref<PopupMenuHandle>;
};

export function PopupMenu({ label, trigger, children, width, ref }: Props) {
  const host = useContext(HostContext);
  const button = useRef<ComponentRef<typeof View>>(null);
  useImperativeHandle(ref, () => ({ close: host.close }), [host]);

  const open = () =>
    button.current?.measureInWindow((x, y, buttonWidth, height) =>
      host.open({
        label,
        width,
        content: children(host.close),
        button: { x, y, width: buttonWidth, height },
      }),
    );

  return (
    <View ref={button} collapsable={false}>
      <PressArea accessibilityLabel={label} aria-haspopup="menu" hitSlop={4} onPress={open}>
        {trigger}
      </PressArea>
    </View>
  );
}

const styles = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: '#000', opacity: 0.5 },
  panel: {
    position: 'absolute',
    zIndex: 1,
    paddingVertical: 6,
    borderRadius: 8,
    backgroundColor: theme.colors.white,
  },
});
