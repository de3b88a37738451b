import { useRef, useState, type ReactElement, type ReactNode } from 'react';
import { StyleSheet, View, type HostInstance } from 'react-native';
import { useRestoreFocus } from '@/components/overlays/focus.web';

/**
 * Renders a scene. If it isn't in front, it stays mounted, but the keyboard and screen readers
 * can't reach it. It can still be visible below a transparent overlay.
 */
export const SceneLayer = ({
  isInFront,
  isVisible = isInFront,
  fadesIn,
  children,
}: {
  isInFront: boolean;
  isVisible?: boolean;
  fadesIn?: boolean;
  children: ReactNode;
}) => {
  const view = useRef<HTMLElement & HostInstance>(null);
  useRestoreFocus(view, isInFront);
  return (
    <View
      ref={view}
      aria-hidden={!isInFront}
      style={[
        styles.layer,
        fadesIn && styles.fading,
        !isInFront && styles.inactive,
        !isVisible && styles.hidden,
      ]}
    >
      {children}
    </View>
  );
};

/** Renders the scenes that the user has visited, and shows the one in front. */
export function VisitedScenes({
  front,
  keys,
  descriptors,
}: {
  front: string;
  keys: string[];
  descriptors: Record<string, { render(): ReactElement }>;
}) {
  const [visited, setVisited] = useState([front]);
  if (!visited.includes(front)) setVisited([...visited, front]);
  return keys
    .filter((key) => visited.includes(key))
    .map((key) => (
      <SceneLayer key={key} isInFront={key === front}>
        {descriptors[key].render()}
      </SceneLayer>
    ));
}

const styles = StyleSheet.create({
  layer: StyleSheet.absoluteFill,
  fading: { animationKeyframes: { from: { opacity: 0 } }, animationDuration: '0.15s' } as object,
  inactive: { pointerEvents: 'none' },
  // `visibility` keeps the scroll position of a hidden scene, unlike `display: none`.
  hidden: { visibility: 'hidden' } as object,
});
