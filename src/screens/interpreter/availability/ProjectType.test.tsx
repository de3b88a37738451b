import { fireEvent, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { customerTypes } from '../../../../dev-server/seed/reference';
import { setUpInterpreter } from '../testing/interpreterSession';
import { declinedByLanguage, ProjectType, withoutPair } from './ProjectType';

// Render the menu open: its position can only be measured on a device.
jest.mock('@/components/overlays/PopupMenu', () => ({
  PopupMenu: ({ children }: { children: (close: () => void) => ReactNode }) => children(() => {}),
}));

const session = setUpInterpreter();
const arabic = { language_id: 3, name: 'Arabiska' };
const unknown = { customer_type_id: 999, language_id: 3 };

test('lists each language once, with the names of its declined customer types', () => {
  const pairs = [
    { customer_type_id: 1, language_id: 3 },
    unknown,
    { customer_type_id: 1, language_id: 3 },
  ];
  const types = [{ id: 1, name: 'Police' }];
  expect(declinedByLanguage([arabic, arabic], pairs, types)).toEqual([
    { id: 3, name: 'Arabiska', declined: types },
  ]);
  expect(withoutPair(pairs, '1', '3')).toEqual([unknown]);
  expect(declinedByLanguage(undefined, pairs, types)).toEqual([]);
});

test('removes one declined customer type after a confirmation, and keeps the others', async () => {
  const samira = session.server.data.people.find(({ id }) => id === 201)!;
  const [type] = customerTypes;
  samira.disallowed_customer_types = [{ customer_type_id: type.id, language_id: 3 }, unknown];
  await render(<ProjectType />, session.store);
  await session.until(() => screen.queryByText(type.name));
  await fireEvent.press(screen.getAllByRole('button', { name: /^Manage/ })[0]);
  expect(app.scenes.pop()!.params).toMatchObject({
    initialValue: [{ id: type.id, name: type.name }],
    language: { id: 3 },
  });
  await fireEvent.press(screen.getByRole('menuitem', { name: 'Yes' }));
  await session.until(() => !screen.queryByText(type.name));
  expect(samira.disallowed_customer_types).toEqual([unknown]);
});
