import type { LocalFile } from '@/core/http/fileStorage';
import type { MediaRecord } from '@/core/mediaPicker';
import { Router } from '@/core/router';
import { Field } from './Field';
import { FileBox, type FileBoxProps } from './FileBox';

type Props = Pick<FileBoxProps, 'hint' | 'fileName' | 'isRequired'> & {
  files: LocalFile[];
  /**
   * Called with an update function, as for `setState`: several files can be added at the same time.
   */
  onChange: (change: (files: LocalFile[]) => LocalFile[]) => void;
  isMissing?: boolean;
  /** Scales large pictures down before they are sent. */
  enableResizeImage?: boolean;
};

export const FileField = ({ onChange, isMissing, enableResizeImage, ...box }: Props) => {
  const add = ({ uri, type, name, fileName }: MediaRecord) => {
    if (uri) onChange((current) => [...current, { uri, type, name: name ?? fileName }]);
  };
  return (
    <Field isMissing={isMissing}>
      <FileBox
        isMissing={isMissing}
        onAdd={() => Router.open('documentPickerModal', { enableResizeImage, callback: add })}
        onRemove={(uri) => onChange((current) => current.filter((file) => file.uri !== uri))}
        {...box}
      />
    </Field>
  );
};
