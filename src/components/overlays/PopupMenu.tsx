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

type Place = { x: number; y: number; width: number; height: number };
type Opened = { label: string; place: Place; menuWidth: number; content: ReactNode };
type Host = { open(menu: Opened): void; close(): void };

const HostContext = createContext<Host>({ open: () => {}, close: () => {} });

const MARGIN = 8;

/** Renders the open menu over the whole app, with a backdrop that closes it. */
export function PopupMenuProvider({ children }: { children: ReactNode }) {
  const [opened, setOpened] = useState<Opened>();
  const [host] = useState<Host>(() => ({ open: setOpened, close: () => setOpened(undefined) }));
  const window = useWindowDimensions();
  const { bottom } = useWindowInsets();
  const [height, setHeight] = useState(0);

  return (
    <HostContext value={host}>
      {children}
      {opened && (
        <Overlay
          visible
          label={opened.label}
          animationType="fade"
          onEscape={host.close}
          onBack={host.close}
        >
          <View
            role="menu"
            aria-label={opened.label}
            onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
            style={[
              styles.panel,
              {
                width: opened.menuWidth,
                left: Math.max(
                  MARGIN,
                  Math.min(
                    opened.place.x + opened.place.width - opened.menuWidth,
                    window.width - opened.menuWidth - MARGIN,
                  ),
                ),
                top: Math.max(
                  MARGIN,
                  Math.min(
                    opened.place.y + opened.place.height + 4,
                    window.height - bottom - height - MARGIN,
                  ),
                ),
              },
            ]}
          >
            {opened.content}
          </View>
          {/*
           * Render the backdrop after the menu: React Native Web focuses the first element of a
           * modal, and the Enter key would press the backdrop.
           */}
          <Pressable aria-hidden tabIndex={-1} style={styles.backdrop} onPress={host.close} />
        </Overlay>
      )}
    </HostContext>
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

/** A button that opens a menu below it. */
export function PopupMenu({ label, trigger, children, width, ref }: Props) {
  const host = useContext(HostContext);
  const button = useRef<ComponentRef<typeof View>>(null);
  useImperativeHandle(ref, () => ({ close: host.close }), [host]);

  const open = () =>
    button.current?.measureInWindow((x, y, ownWidth, height) =>
      host.open({
        label,
        place: { x, y, width: ownWidth, height },
        menuWidth: width,
        content: children(host.close),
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
