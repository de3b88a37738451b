/*
 * Shows the frame of the start screens around a small sign-in form, and counts how often the frame
 * calls `hideUserList`.
 */
import { useState } from 'react';
import { View } from 'react-native';
import type { Example } from '.';
import { Button } from '../basics/Button';
import { HomeContainer } from '../frame/HomeContainer';
import { Text } from '../basics/Text';
import { TextInput } from '../forms/TextInput';

const Form = () => {
  // Makes the callback visible: the number in the last line rises by one with each call. The
  // updater form counts every call, even several before one render.
  const [touches, setTouches] = useState(0);
  return (
    <HomeContainer hideUserList={() => setTouches((count) => count + 1)}>
      <View style={{ flex: 1, padding: 24, gap: 12 }}>
        <TextInput type="placeholder" label="E-mail" />
        <TextInput type="placeholder" label="Password" secureTextEntry />
        <Button title="Sign in" size="large" color="secondary" textColor="light" />
        <Text style={{ color: 'white' }}>{`Touches beside the controls: ${touches}`}</Text>
      </View>
    </HomeContainer>
  );
};

export default [{ title: 'A form', height: 760, render: () => <Form /> }] satisfies Example[];
