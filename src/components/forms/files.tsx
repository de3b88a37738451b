import { useEffect, useRef, useState } from 'react';
import { Image, ScrollView, StyleSheet, View } from 'react-native';
import { askFirst } from '@/core/askFirst';
import type { LocalFile } from '@/core/http/fileStorage';
import { FileTransferService } from '@/core/http/fileTransfer';
import { parsedError } from '@/core/http/serviceError';
import { allowLineBreaks } from '@/core/lineBreaks';
import type { MediaRecord } from '@/core/mediaPicker';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { openDownload, showMessage } from '@/store/kit';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { Field, RequiredMark } from './Field';
import { fieldStyles } from './fieldStyles';

type BoxProps = {
  /** The files to show. `note` is a text under the icon of a document. */
  files?: (LocalFile & { note?: string })[];
  /** Shown while there are no files. */
  hint: string;
  /** The name of a single file, such as "Receipt". */
  fileName: string;
  isRequired?: boolean;
  /** Gives the box a red border. The `Field` around it shows the message. */
  isMissing?: boolean;
  onAdd: () => void;
  onRemove?: (uri: string) => void;
};

/** The files to be sent, with a button to add more. */
export const FileBox = ({
  files = [],
  hint,
  fileName,
  isRequired,
  isMissing,
  onAdd,
  onRemove,
}: BoxProps) => (
  <View style={[styles.box, isMissing && fieldStyles.wrong]}>
    {files.length === 0 ? (
      <Text onPress={onAdd} style={styles.hint}>
        {allowLineBreaks(hint)}
        {isRequired && <RequiredMark />}
      </Text>
    ) : (
      <ScrollView horizontal pagingEnabled contentContainerStyle={styles.strip}>
        {files.map(({ uri, type, note }, index) => (
          <View key={index} style={styles.thumbnail}>
            {type?.includes('image') ? (
              <Image
                source={{ uri }}
                accessible
                aria-label={`${fileName} ${index + 1}`}
                style={styles.picture}
              />
            ) : (
              <Icon name="document-text" size={48} color={theme.colors.primary} />
            )}
            {!!note && <Text style={styles.note}>{note}</Text>}
            <PressArea
              accessibilityLabel={`${get('DELETE')}, ${fileName} ${index + 1}`}
              hitSlop={10}
              onPress={() => onRemove?.(uri)}
              style={styles.remove}
            >
              <Icon name="close-circle" size={26} color={theme.textColor.danger} />
            </PressArea>
          </View>
        ))}
      </ScrollView>
    )}
    <PressArea
      accessibilityLabel={hint}
      accessibilityHint={isRequired ? get('REQUIRED') : undefined}
      onPress={onAdd}
      style={styles.add}
    >
      <Icon name="attach" size={28} color={theme.colors.white} />
    </PressArea>
  </View>
);

type FileFieldProps = Pick<BoxProps, 'hint' | 'fileName' | 'isRequired'> & {
  files: LocalFile[];
  /**
   * Called with an update function, as for `setState`, because several files can be picked at the
   * same time.
   */
  onChange: (change: (files: LocalFile[]) => LocalFile[]) => void;
  isMissing?: boolean;
  /** Reduces pictures to the size of a screen before they are sent. */
  enableResizeImage?: boolean;
};

/** A field for files from the device. */
export const FileField = ({ onChange, isMissing, enableResizeImage, ...box }: FileFieldProps) => {
  const add = ({ uri, type, name, fileName }: MediaRecord) => {
    if (uri) onChange((held) => [...held, { uri, type, name: name ?? fileName }]);
  };
  return (
    <Field isMissing={isMissing}>
      <FileBox
        isMissing={isMissing}
        onAdd={() => Router.open('documentPickerModal', { enableResizeImage, callback: add })}
        onRemove={(uri) => onChange((held) => held.filter((file) => file.uri !== uri))}
        {...box}
      />
    </Field>
  );
};

const side = 100;

type FileListProps<File> = {
  files: File[];
  /** The name of a file. Files without a name are numbered. */
  nameOf?: (file: File) => string | undefined;
  noteOf?: (file: File) => string;
  onOpen: (file: File) => void;
  /** Called after the user has confirmed the deletion. */
  onRemove?: (file: File) => void;
};

const askToRemove = (onYes: () => void) =>
  askFirst(get('DELETE_THIS_ATTACHMENT'), onYes, {
    yes: get('DELETE'),
    no: get('CANCEL'),
    isDestructive: true,
  });

/**
 * A list of files that are already on the server. For files that are still to be sent, use
 * `FileBox`.
 */
export const FileList = <File extends object = StoredFile>({
  files,
  nameOf,
  noteOf,
  onOpen,
  onRemove,
}: FileListProps<File>) => (
  <View style={styles.card}>
    {files.map((file, index) => {
      const name = nameOf?.(file) || `${get('ATTACHMENT')} ${index + 1}`;
      return (
        <View key={index} style={styles.row}>
          <PressArea role="link" onPress={() => onOpen(file)} style={styles.link}>
            <Icon name="attach" size={28} color={theme.colors.darkGray} />
            <View style={styles.words}>
              <Text style={styles.name}>{name}</Text>
              {noteOf && <Text style={styles.note}>{noteOf(file)}</Text>}
            </View>
          </PressArea>
          {onRemove && (
            <PressArea
              accessibilityLabel={`${get('DELETE')}, ${name}`}
              onPress={() => askToRemove(() => onRemove(file))}
              style={styles.fileListRemove}
            >
              <Icon name="close-circle" size={26} color={theme.textColor.danger} />
            </PressArea>
          )}
        </View>
      );
    })}
  </View>
);

/**
 * The delay before the file viewer opens, in ms: it can't open over a spinner that is still
 * closing.
 */
const SPINNER_FADES = 100;

/**
 * Downloads files and opens them in the device's viewer, unless the user has left the screen
 * meanwhile. If that fails, the message names the given booking.
 */
export function useFileViewer(booking?: Booking) {
  const [isOpening, setOpening] = useState(false);
  const isGone = useRef(false);
  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);

  /** Shows a file in the viewer. `fetchFile` downloads it and returns its path on the device. */
  const show = async (fetchFile: () => Promise<string>) => {
    setOpening(true);
    try {
      const path = await fetchFile();
      setOpening(false);
      await new Promise((fade) => setTimeout(fade, SPINNER_FADES));
      if (!isGone.current) await openDownload(path);
    } catch (failure) {
      setOpening(false);
      showMessage('warning', parsedError(failure).message, { bookingIds: booking && [booking.id] });
    }
  };
  const open = ({ path, type }: StoredFile) =>
    void show(async () => (await FileTransferService.download({ path: path ?? '', type })).path);
  return { isOpening, open, show };
}

export type FileViewer = ReturnType<typeof useFileViewer>;

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: side + 24,
    paddingVertical: 12,
    paddingHorizontal: 15,
    gap: 12,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: theme.colors.gray,
    borderRadius: 10,
    backgroundColor: theme.colors.white,
  },
  hint: { flex: 1, color: theme.colors.dusky },
  strip: { gap: 10 },
  thumbnail: {
    width: side,
    height: side,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: theme.colors.lightGrey,
  },
  picture: { width: side, height: side, borderRadius: 8 },
  remove: {
    position: 'absolute',
    top: 2,
    right: 2,
    borderRadius: 13,
    backgroundColor: theme.colors.white,
  },
  add: {
    width: 52,
    height: 52,
    borderRadius: 26,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.primary,
  },
  card: { paddingVertical: 4, borderRadius: 14, backgroundColor: theme.colors.lightGrey },
  row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 14 },
  link: { flex: 1, flexDirection: 'row', alignItems: 'center', minHeight: 52, gap: 14 },
  words: { flex: 1 },
  note: { color: theme.colors.darkGray },
  name: { color: '#00325D', textDecorationLine: 'underline' },
  fileListRemove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
