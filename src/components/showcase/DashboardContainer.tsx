/*
 * Shows the frame around the screens: title bars with different buttons, a search bar, an urgent
 * message and the bar of an open chat. Most examples only pass props and use whatever store
 * surrounds the showcase. `OpenChat` is the exception, since its bar depends on state in the
 * store.
 */
import { useState } from 'react';
import { Provider } from 'react-redux';
import { app } from '@/store/app';
import { createAppStore } from '@/store/kit';
import { user } from '@/store/user';
import type { Example } from '.';
import { DashboardContainer } from '../frame/SceneFrame';
import { Header } from '../frame/Header';
import { Icon } from '../basics/Icon';
import { LiveChatBar } from '../frame/LiveChatBar';
import { UrgentInfoBox } from '../frame/UrgentInfoBox';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

/**
 * Fills the callbacks of the urgent message, so pressing it has no effect here.
 */
const nothing = () => {};

/**
 * This example has its own store: an open chat would also change the headers of the other examples.
 */
const OpenChat = () => {
  // The function form of `useState` builds the store once per mounted example; a plain call would
  // build a new one on every render. The user state is spread first and only `isChatSessionOpen`
  // is replaced, so the other fields keep their initial values. Both modules get an empty list of
  // sagas, so they bring no side effects into the example.
  const [store] = useState(() =>
    createAppStore([
      { ...app, sagas: [] },
      { ...user, sagas: [], state: { ...user.state, isChatSessionOpen: true } },
    ]),
  );
  // The nearest provider wins in React, so only the bar below it sees the open chat.
  return (
    <Provider store={store}>
      <LiveChatBar />
    </Provider>
  );
};

export default [
  {
    title: 'A screen with a back button and its own button',
    height: 240,
    // The button on the right is passed as a function, and its label is needed because the icon
    // has no text to read out.
    render: () => (
      <DashboardContainer
        title="NOTIFICATIONS"
        showHeaderBar
        renderRightBarButtonItem={() => (
          <PressArea accessibilityLabel="Filter">
            <Icon name="filter" size={24} color="#fff" />
          </PressArea>
        )}
      >
        <Text style={{ padding: 16 }}>The screen</Text>
      </DashboardContainer>
    ),
  },
  {
    title: 'A main screen with the menu',
    height: 160,
    // Has no children, so the example shows just the bar.
    render: () => <DashboardContainer title="DASHBOARD" showHeaderBar onMenu mainScene />,
  },
  { title: 'A header with a search bar', render: () => <Header title="Languages" showSearchBar /> },
  {
    title: 'An urgent announcement',
    render: () => (
      <UrgentInfoBox
        title="Phones are down until noon"
        message="Please send your bookings in the app; we answer every one of them within ten minutes."
        onOpen={nothing}
        onClose={nothing}
      />
    ),
  },
  { title: 'An open support chat', render: () => <OpenChat /> },
] satisfies Example[];
