/*
 * Shows the button in its sizes, side by side in a row, with icons and as a link. The examples
 * have no state and pass no press handler, so they show looks rather than behaviour.
 */
import { View } from 'react-native';
import type { Example } from '.';
import { Button } from '../basics/Button';

/**
 * `as const` keeps the literal names; without it the type would widen to `string`. Each name is
 * also used as the key and the title of its button.
 */
const sizes = ['small', 'default', 'large', 'extraLarge'] as const;

export default [
  {
    title: 'Sizes',
    render: () => (
      <>
        {sizes.map((size) => (
          <Button key={size} title={size} size={size} textColor="light" />
        ))}
      </>
    ),
  },
  {
    title: 'In a row: outline, disabled',
    // Both buttons set `block` and share one row, which shows how they divide the width.
    render: () => (
      <View style={{ flexDirection: 'row' }}>
        <Button block outline title="Cancel" size="large" />
        <Button block disabled title="Book" size="large" />
      </View>
    ),
  },
  {
    title: 'Icons: left, centred, above, in a circle',
    render: () => (
      <>
        <Button iconName="md-call" title="Call" textColor="light" />
        <Button iconName="md-call" iconPosition="center" title="Call" textColor="light" round />
        <Button iconName="md-call" iconPosition="top" title="Call" textColor="light" noRound />
        <Button
          iconName="md-call"
          iconCircularView
          iconColor="primary"
          title="Call"
          textColor="light"
        />
      </>
    ),
  },
  {
    title: 'A link',
    // The look of a link comes from a transparent background together with underlined text.
    render: () => (
      <Button
        title="Read more"
        color="transparent"
        textColor="primary"
        underline
        underlineColor="dark"
      />
    ),
  },
] satisfies Example[];
