export type Person = { id: number; name: string; [field: string]: any };

export type TranslatorLevel = { id: number; code: string; visible: boolean; [field: string]: any };

/** A field of the recruitment application form. */
export type CandidateField = { id: number; is_required: boolean; [field: string]: any };
