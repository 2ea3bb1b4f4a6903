/** The terms of service and the privacy policy in one language, as HTML. */
export interface LegalDocuments {
  terms: string
  privacy: string
}

/** Gives a text the form of the published documents: no empty line at the beginning, and CRLF as line ends. */
export const markup = (text: string) => text.trimStart().replaceAll('\n', '\r\n')
