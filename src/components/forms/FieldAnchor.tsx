import { useRef, type ReactNode } from 'react';
import { View, type HostInstance, type ScrollViewInstance } from 'react-native';
import { moveFocus } from '../overlays/focus';
import type { Form } from './form';

export type FieldAnchorProps = {
  form: Pick<Form<never>, 'anchors'>;
  /** The required fields that this view contains. */
  fields?: string[];
  children: ReactNode;
};

/** Stores the position of its fields, so that `scrollToFirstMissing` can scroll to them. */
export const FieldAnchor = ({ form, fields = [], children }: FieldAnchorProps) => {
  const view = useRef<HostInstance>(null);
  return (
    <View
      ref={view}
      onLayout={({ nativeEvent }) => {
        for (const field of fields) form.anchors.set(field, { y: nativeEvent.layout.y, view });
      }}
    >
      {children}
    </View>
  );
};

const MARGIN = 12;

export const scrollToFirstMissing = <Fields extends object>(
  form: Form<Fields>,
  page: ScrollViewInstance | null,
) => {
  const anchors = form.missingIn(form.get()).flatMap((field) => form.anchors.get(field) ?? []);
  if (!anchors.length) return;
  const topmost = anchors.reduce((one, other) => (other.y < one.y ? other : one));
  page?.scrollTo({ y: Math.max(0, topmost.y - MARGIN) });
  moveFocus(topmost.view);
};
