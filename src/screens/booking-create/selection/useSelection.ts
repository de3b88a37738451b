import { useEffect, useRef, useState } from 'react';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';

export type PickerType = 'single' | 'multiple';

type Options<Choice> = {
  scene: SceneKey;
  type: PickerType;
  initial?: readonly Choice[] | null;
  keyOf: (choice: Choice) => string;
  onFinish: (chosen: Choice[]) => void;
  /** Closes the scene in its place. */
  onClose?: (chosen: Choice[]) => void;
  /** Of a single choice: the chosen one can be given up by another press. */
  canBeNone?: boolean;
};

/** A single choice is seen for this long, in ms, before its scene closes. */
const SEEN = 500;

/** What is chosen in a scene to choose in, and how it comes to whoever asked. */
export function useSelection<Choice>({
  scene,
  type,
  initial,
  keyOf,
  onFinish,
  onClose,
  canBeNone = false,
}: Options<Choice>) {
  const [selected, select] = useState<readonly Choice[]>(initial ?? []);
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Whoever went back meanwhile has closed it, and nothing else may close then.
  useEffect(() => () => clearTimeout(closing.current), []);

  const isChosen = (choice: Choice) => selected.some((each) => keyOf(each) === keyOf(choice));
  const without = (choice: Choice) => selected.filter((each) => keyOf(each) !== keyOf(choice));
  const close = (chosen: Choice[]) => (onClose ? onClose(chosen) : Router.close(scene));

  const choose = (choice: Choice) => {
    if (type === 'multiple')
      return select(isChosen(choice) ? without(choice) : [...selected, choice]);
    if (closing.current) return;
    const chosen = canBeNone && isChosen(choice) ? [] : [choice];
    select(chosen);
    closing.current = setTimeout(() => close(chosen), SEEN);
    onFinish(chosen);
  };

  const done = () => {
    const chosen = [...selected];
    onFinish(chosen);
    close(chosen);
  };

  return {
    isChosen,
    choose,
    done: type === 'multiple' ? done : undefined,
    /** What a list of these choices is given. */
    list: { keyOf, isChosen, onChoose: choose, type },
  };
}
