import { useState } from 'react';
import type { Piece } from '@/components/showcase';
import { NotDoneForm } from '../NotDoneForm';

const nothing = () => {};

function Form() {
  const [text, setText] = useState<string>();
  return <NotDoneForm text={text} onChangeText={setText} onClose={nothing} onSend={nothing} />;
}

export default [
  { title: 'Before it is written', height: 760, render: () => <Form /> },
] satisfies Piece[];
