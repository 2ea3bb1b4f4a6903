export interface ResourceFieldOption {
  /** The stored value. */
  value: string | number
  label: string
}

/** One field of a form. */
export interface ResourceField {
  /** The name of the field's value in the form. */
  key: string
  /** The key of a text, which begins with "mobile.", or a label that is the same in every language. */
  label: string
  /** If missing, the field is a single line of text. */
  kind?: 'textarea' | 'date' | 'select' | 'multi' | 'number' | 'password'
  required?: boolean
  readonly?: boolean
  /** The maximum number of characters. */
  max?: number
  /** Counts an emoji as two characters, as the server does for some limits. */
  emojiCountTwice?: boolean
  /** Returns the key of an error message for the trimmed text. Empty if the text is valid. */
  check?: (text: string) => string
  /** For `select` and `multi`. */
  options?: readonly ResourceFieldOption[]
  /** An example of a value, or the key of a text. */
  placeholder?: string
  /** The key of the text below the field. */
  hint?: string
  /** The kind of text, so that the phone shows a suitable keyboard. */
  inputmode?: 'email' | 'tel' | 'url'
  /**
   * What the browser is allowed to fill in, such as "current-password". By default it fills in nothing, because most
   * forms don't ask for the user's own data.
   */
  autocomplete?: string
}
