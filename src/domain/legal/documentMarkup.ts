/** The terms of service and the privacy policy in one language, as HTML. */
export interface LegalDocuments {
  terms: string
  privacy: string
}

/** The text as it is published: one element a line, each line with the line end of web documents. */
export const markup = (text: string) => text.trimStart().replaceAll('\n', '\r\n')
