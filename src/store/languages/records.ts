export type Language = {
  id: number | string;
  name: string;
  /** The name that screens show and search. */
  language: string;
  [field: string]: any;
};

export type CustomerTypeOfLanguage = {
  customer_type_id: number | string;
  language_id: number | string;
};
