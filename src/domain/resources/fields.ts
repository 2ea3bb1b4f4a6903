/** One choice of a field. The label is a key that begins with "mobile.", or a name that is the same in every language. */
export interface ResourceFieldOption {
  /** Stored as it is. */
  value: string | number
  label: string
}

/** One field of a form. */
export interface ResourceField {
  /** Name of its value in the form's record. */
  key: string
  /** A key that begins with "mobile.", or a literal label. */
  label: string
  /** Without a kind it is one line of text. */
  kind?: 'textarea' | 'date' | 'select' | 'multi' | 'number' | 'password'
  required?: boolean
  readonly?: boolean
  /** Most characters. */
  max?: number
  /** Gives the key of what is wrong with a typed text, or nothing. */
  check?: (text: string) => string
  /** For `select` and `multi`. */
  options?: readonly ResourceFieldOption[]
  /** An example of what is typed, or the key of one. */
  placeholder?: string
  /** Key of a text below the field. */
  hint?: string
  /** What a line of text holds, so that the phone shows the right keys. */
  inputmode?: 'email' | 'tel' | 'url'
  /** What the browser may fill in, such as "current-password". Forms are about others, so by default it's nothing. */
  autocomplete?: string
}
