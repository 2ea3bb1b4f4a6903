/** The terms of service and the privacy policy in one language, as HTML. */
export interface LegalDocuments {
  terms: string
  privacy: string
}

/** The published documents have one element on each line, and CRLF as line ends. */
export const markup = (text: string) => text.trimStart().replaceAll('\n', '\r\n')
