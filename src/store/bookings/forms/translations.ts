import type { Id } from '@/core/http/endpoints';
import type { LocalFile } from '@/core/http/fileStorage';
import type { Booking, CostEstimation, Flag } from '../records';
import type { Attachment } from './orders';

export type TargetLanguage = { id: Id; name?: string; cost_estimation?: CostEstimation };

export type PriceQuestion = {
  from_language_id: Id;
  to_language_id: Id;
  total_words: number;
  customer_deadline: string;
  is_stamped: Flag;
  language_pair_levels?: string[];
  deliver_with?: string;
  customer_id?: Id;
  hours_by_translator: number;
  language: TargetLanguage;
};

export type PricePreview = TargetLanguage & { cost_estimation: CostEstimation };

export type PriceRequest = { data: PriceQuestion[]; callback: (prices: PricePreview[]) => void };

export type PriceDecision = {
  booking_id: Id;
  text_translation_id: Id;
  seen: Booking;
};

export type WordCountRequest = {
  /** An array with a single document. */
  message_files: LocalFile[];
  is_eligible_for_word_count: boolean;
  /** Receives the server's word counts, or 0 if the words of this type of file can't be counted. */
  callback: (counts: any[] | 0, document?: Attachment) => void;
  onFinish?: () => void;
};

export type TranslationSubmission = {
  /** The id of the text translation, not of its booking. */
  id: number;
  booking: Booking;
  uploaded_by: Id;
  submission_type: 'submited_for_review';
  hours_by_translator: number | string;
  words_amount: number | string;
  files: ((LocalFile & { fileName?: string; file_name?: string }) | Attachment)[];
  translated_text: string;
  onFinish?: (isAccepted: boolean) => void;
};
