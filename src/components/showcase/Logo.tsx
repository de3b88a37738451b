/*
 * Shows the logo in its variants and two of the larger pictures, each at a fixed size.
 */
import { View } from 'react-native';
import type { Example } from '.';
import { theme } from '@/core/theme';
import { Logo, TextLogo } from '../logo/Logo';
import { BirthdayPicture } from '@/screens/system/Birthday';
import { MaintenancePicture } from '@/screens/system/UnderMaintenance';

/**
 * The ground for drawings that are meant for a dark surface. `as const` keeps 'center' a literal,
 * which the type of a style needs.
 */
const dark = { backgroundColor: theme.colors.primary, padding: 16, alignItems: 'center' } as const;

export default [
  {
    title: 'On the gradient',
    render: () => (
      <View style={dark}>
        <Logo />
      </View>
    ),
  },
  { title: 'The sign on white', render: () => <Logo color="primary" width={60} height={60} /> },
  { title: 'In a wide box', render: () => <TextLogo width={200} height={50} /> },
  {
    title: 'Birthday',
    // Stands on the dark ground like the logo, whereas the maintenance picture below is drawn
    // straight on the page.
    render: () => (
      <View style={dark}>
        <BirthdayPicture width={260} height={260} />
      </View>
    ),
  },
  { title: 'Maintenance', render: () => <MaintenancePicture width={200} height={200} /> },
] satisfies Example[];
