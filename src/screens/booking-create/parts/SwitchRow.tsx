import { SwitchMark } from '@/components';
import { Row } from './Row';

type Props = { title: string; isOn: boolean; onPress: () => void; note?: string };

export const SwitchRow = ({ isOn, ...row }: Props) => (
  <Row {...row} role="switch" isOn={isOn} end={<SwitchMark isOn={isOn} />} />
);
