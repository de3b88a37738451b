import { useState } from 'react';
import { View } from 'react-native';
import {
  ChoiceField,
  createForm,
  FileField,
  FileList,
  FormButtons,
  FormScene,
  Section,
  SinglePicker,
  TextField,
  FormTextField,
  useDraft,
  useField,
  useFileViewer,
  useIsMissing,
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import type { LocalFile } from '@/core/http/fileStorage';
import { normalizeNumber } from '@/core/normalizeNumber';
import { writtenText } from '@/core/serverValues';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { bookings } from '@/store/bookings';
import type { ExpenseForm } from '@/store/bookings/forms';
import type { Booking, Expense, StoredFile } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { showMessage } from '@/store/kit';
import { useLoaded } from '@/store/kit/useLoaded';
import { useActions, useStore } from '@/store/kit/useStore';

type Props = {
  booking: Booking;
  /** The expense to change. Without it, a new one is reported. */
  expense?: Expense;
  title?: string;
};

type ExpenseValues = {
  purpose?: number;
  amount: string;
  vat: string;
  /** The comment. `undefined` until the user edits it. */
  notes?: string;
  files: LocalFile[];
};

type PurposeOption = { label: string; value: number };

/** The id of the purpose "Other", which needs a comment. */
const OTHER_PURPOSE = 99;

const amountText = (amount?: number | string | null) => String(amount ?? '');

const createExpenseForm = (expense?: Expense) =>
  createForm<ExpenseValues>(
    {
      purpose: expense && Number(expense.type_id),
      amount: amountText(expense?.amount),
      vat: amountText(expense?.vat_amount),
      files: [],
    },
    {
      missingIn: (fields) => [
        ...(['purpose', 'amount', 'vat'] as const).filter((name) => !fields[name]),
        ...(expense || fields.files.length ? [] : ['files']),
      ],
    },
  );

export function ReportExpense({ booking, expense, title }: Props) {
  const { form } = useDraft(`expense ${booking.id} ${expense?.id}`, () =>
    createExpenseForm(expense),
  );
  const entered = useField(form, (fields) => fields);
  const { purpose, files } = entered;
  const [savedFiles, setSavedFiles] = useState(expense?.attachments ?? []);
  const { addExpense, editSingleExpense, deleteExpenseAttachment } = useActions(bookings);
  const isSending = useStore((state) => state.bookings.loading);
  const { isOpening, open } = useFileViewer();

  const [isChoosing, setChoosing] = useState(false);
  const types = useLoaded(BookingApi.expenseTypes, '', ({ message }) => {
    if (isChoosing) showMessage('warning', message);
    setChoosing(false);
  });
  const purposes = types.data?.map(({ id, name }): PurposeOption => ({ label: name, value: id }));
  const chosenPurpose = purposes?.find(({ value }) => value === purpose);
  const choosePurpose = () => {
    if (types.failure) types.reload();
    setChoosing(true);
  };

  const deleteSavedFile = ({ id: attachmentId }: StoredFile) =>
    deleteExpenseAttachment({
      booking,
      expense: expense!,
      attachmentId,
      onFinished: (deletedId) =>
        setSavedFiles((current) => current.filter(({ id }) => id !== deletedId)),
    });

  const isComplete = !form.missingIn(entered).length;
  const save = () => {
    if (!isComplete) return form.setShowsMissing(true);
    const amounts = amountsOf(entered, expense);
    if (!amounts) return showAlert(get('APP_NAME'), get('INVALID_AMOUNT_OR_VAT'));
    const param = { type_id: purpose!, ...amounts, vat_rate: 0, attachments: files };
    const { notes } = entered;
    if (expense)
      return editSingleExpense(
        { booking, expense, param: notes === undefined ? param : { ...param, notes } },
        form.id,
      );
    CrashReporter.logScreenWithAction(`Submit Report Expense: Booking#: ${booking.id}`);
    addExpense({ booking, param: { ...param, notes: notes ?? '' } }, form.id);
  };

  return (
    <FormScene
      title={title}
      isBusy={isOpening || (isChoosing && !purposes)}
      isSending={isSending}
      footer={<FormButtons title="SAVE" onPress={save} disabled={isSending} isReady={isComplete} />}
    >
      <Section title={get('RECEIPT')}>
        <ChoiceField
          isRequired
          isMissing={useIsMissing(form, 'purpose')}
          value={chosenPurpose?.label ?? String(purpose ?? '')}
          placeholder={get('COST_PURPOSE')}
          onPress={choosePurpose}
        />
        {purpose === OTHER_PURPOSE && (
          <TextField
            multiline
            label={get('WRITE_COMMENT')}
            value={entered.notes ?? writtenText(expense?.notes)}
            onChangeText={(notes) => form.set({ notes })}
          />
        )}
        <FormTextField {...amountProps} form={form} field="amount" title={get('AMOUNT')} />
        <FormTextField {...amountProps} form={form} field="vat" title={get('VAT')} />
        <FileField
          hint={get('CLICK_ICON_TO_UPLOAD')}
          fileName={get('RECEIPT')}
          files={files}
          isRequired={!expense}
          isMissing={useIsMissing(form, 'files')}
          onChange={(change) => form.set({ files: change(form.get().files) })}
        />
      </Section>
      {savedFiles.length > 0 && (
        <FileList files={savedFiles} onOpen={open} onRemove={deleteSavedFile} />
      )}
      <View>
        <SinglePicker
          visible={isChoosing && !!purposes}
          title={get('COST_PURPOSE')}
          options={purposes ?? []}
          initialValue={chosenPurpose ?? {}}
          fullHeight={false}
          callbackSelectedValue={(option) => {
            setChoosing(false);
            if (option?.value !== undefined) form.set({ purpose: option.value });
          }}
          callbackCancel={() => setChoosing(false)}
        />
      </View>
    </FormScene>
  );
}

const amountProps = {
  isRequired: true,
  placeholderText: '0',
  keyboardType: 'decimal-pad',
  textAlign: 'right',
} as const;

/**
 * If the user hasn't edited the amount, returns the saved value. Parsing its text again could
 * change it: "1.234" would become 1234.
 */
const readAmount = (typed: string, saved?: number | string | null) =>
  typed === amountText(saved) ? typed : normalizeNumber(typed);

/** Returns `undefined` if an amount is invalid. */
export function amountsOf(
  { amount, vat }: Pick<ExpenseValues, 'amount' | 'vat'>,
  saved?: Expense,
): Pick<ExpenseForm, 'amount' | 'vat_amount'> | undefined {
  const amounts = {
    amount: readAmount(amount, saved?.amount),
    vat_amount: readAmount(vat, saved?.vat_amount),
  };
  const isValid =
    /^[1-9]\d*(\.\d+)?$/.test(amounts.amount) && /^\d+(\.\d+)?$/.test(amounts.vat_amount);
  return isValid ? amounts : undefined;
}
