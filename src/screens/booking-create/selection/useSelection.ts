import { useEffect, useRef, useState } from 'react';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';

export type PickerType = 'single' | 'multiple';

type Options<Choice> = {
  scene: SceneKey;
  type: PickerType;
  initial?: readonly Choice[] | null;
  keyOf: (choice: Choice) => string;
  onFinish: (selected: Choice[]) => void;
  /** Called after `onFinish`, instead of closing the scene. */
  onClose?: (selected: Choice[]) => void;
  /** For `single`: a tap on the selected choice deselects it. */
  canBeNone?: boolean;
  /** Whether this is a choice such as "All", which can't be combined with others. */
  isExclusive?: (choice: Choice) => boolean;
};

/** Lets the user see the check mark of a single choice before the scene closes. */
const CLOSE_DELAY_MS = 500;

/** Manages the selection of a picker. With the type `single`, the first tap finishes it. */
export function useSelection<Choice>({
  scene,
  type,
  initial,
  keyOf,
  onFinish,
  onClose,
  canBeNone = false,
  isExclusive = () => false,
}: Options<Choice>) {
  const [selected, setSelected] = useState<readonly Choice[]>(initial ?? []);
  const isSelected = (choice: Choice) => selected.some((each) => keyOf(each) === keyOf(choice));

  const close = (result: Choice[]) => (onClose ? onClose(result) : Router.close(scene));
  const closeTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(closeTimer.current), []);

  const selectOne = (choice: Choice) => {
    if (closeTimer.current) return;
    const result = canBeNone && isSelected(choice) ? [] : [choice];
    setSelected(result);
    closeTimer.current = setTimeout(() => close(result), CLOSE_DELAY_MS);
    onFinish(result);
  };

  const toggle = (choice: Choice) => {
    const others = selected.filter((each) => keyOf(each) !== keyOf(choice));
    if (isSelected(choice)) setSelected(others);
    else if (isExclusive(choice)) setSelected([choice]);
    else setSelected([...others.filter((each) => !isExclusive(each)), choice]);
  };

  const confirm = () => {
    const result = [...selected];
    onFinish(result);
    close(result);
  };

  const select = type === 'single' ? selectOne : toggle;
  return {
    selected,
    isSelected,
    select,
    confirm: type === 'multiple' ? confirm : undefined,
    /** Props for a `ChoiceList` of these choices. */
    listProps: { keyOf, isSelected, onSelect: select, type },
  };
}
