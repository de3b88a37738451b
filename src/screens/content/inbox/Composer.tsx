import { ActivityIndicator, Platform, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  Icon,
  PressArea,
  Text,
  TextInput,
  useField,
  type Form,
} from '@/components';
import { MediaPicker, type MediaRecord } from '@/core/mediaPicker';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { useActions } from '@/store/kit';
import { user } from '@/store/user';
import type { Attachments, Id } from '@/store/user/records';

export type Draft = { message: string; files: Attachments };
export const emptyDraft: Draft = { message: '', files: [] };
export const hasInput = ({ message, files }: Draft) => !!message.trim() || !!files.length;

type Props = { id: Id; form: Form<Draft>; isSending: boolean; onSend: () => void };

export function Composer({ id, form, isSending, onSend }: Props) {
  const message = useField(form, (draft) => draft.message);
  const files = useField(form, (draft) => draft.files);
  const { sendInboxComment } = useActions(user);
  const canSend = !!message.trim();

  const addFile = ({ uri, type, name, fileName }: MediaRecord) => {
    if (!uri) return;
    const file = { uri, type: type ?? '', name: name ?? fileName };
    form.set({ files: [...form.get().files, file] });
  };
  const send = () => {
    if (!canSend || isSending) return;
    onSend();
    sendInboxComment({ id, body: message, attachments: files, onFinish: removeSent });
  };
  /** Clears the sent reply, but keeps text and photos that the user has added meanwhile. */
  const removeSent = () => {
    const current = form.get();
    const isContinued = current.message.startsWith(message);
    form.set({
      message: isContinued ? current.message.slice(message.length).trimStart() : current.message,
      files: current.files.filter((file) => !files.includes(file)),
    });
  };

  return (
    <>
      {files.map(({ uri }, index) => {
        const name = `${get('ATTACHMENT')} ${index + 1}`;
        return (
          <View key={index} style={styles.picked}>
            <Text style={styles.pickedName}>{name}</Text>
            <PressArea
              removesEntry
              accessibilityLabel={`${get('DELETE')}, ${name}`}
              onPress={() => form.set({ files: files.filter((file) => file.uri !== uri) })}
              style={styles.control}
            >
              <Icon name="close-circle" size={24} color={theme.textColor.danger} />
            </PressArea>
          </View>
        );
      })}
      <View style={styles.bar}>
        <View style={styles.composer}>
          <View style={styles.field}>
            <TextInput
              type="placeholder"
              multiline
              label="Type a message"
              value={message}
              onChangeText={(typed) => form.set({ message: typed })}
              backgroundColor="transparent"
              borderColor="transparent"
              customStyle={styles.fieldAround}
              inputStyle={styles.input}
            />
          </View>
          <Control icon="camera" label="CAMERA" onPress={() => MediaPicker.onOpenCamera(addFile)} />
          <Control
            icon="attach"
            label="GALLERY"
            onPress={() => MediaPicker.onOpenGallery(addFile)}
          />
          {isSending ? (
            <View style={styles.control}>
              <ActivityIndicator color={theme.colors.primary} aria-label={get('LOADING')} />
            </View>
          ) : (
            <Control icon="paper-plane" label="SEND" isHidden={!canSend} onPress={send} />
          )}
        </View>
      </View>
    </>
  );
}

type ControlProps = { icon: string; label: TextKey; isHidden?: boolean; onPress: () => void };

const Control = ({ icon, label, isHidden, onPress }: ControlProps) => (
  <PressArea
    accessibilityLabel={get(label)}
    disabled={isHidden}
    aria-hidden={isHidden}
    onPress={onPress}
    style={[styles.control, isHidden && styles.hidden]}
  >
    <Icon name={icon} size={24} color={theme.colors.primary} />
  </PressArea>
);

const { colors } = theme;

const styles = StyleSheet.create({
  picked: {
    ...centeredContent,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 16,
    paddingRight: 8,
  },
  pickedName: { flex: 1, color: colors.hyperlink },
  bar: { backgroundColor: colors.lightPrimary },
  composer: { ...centeredContent, flexDirection: 'row', alignItems: 'flex-end', padding: 8 },
  field: { flex: 1 },
  fieldAround: { marginTop: 0 },
  input: {
    height: 'auto',
    maxHeight: 130,
    paddingHorizontal: 14,
    borderRadius: 22,
    color: colors.dusky,
    backgroundColor: colors.white,
    // Without `fieldSizing`, the field doesn't grow with its text on the web.
    ...Platform.select({ web: { fieldSizing: 'content' } as object }),
  },
  control: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  hidden: { opacity: 0 },
});
