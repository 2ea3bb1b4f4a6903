import '../texts'

export const sections = [
  { id: 'portrait', label: 'mobile.cvProfile' },
  { id: 'intent', label: 'mobile.cvIntent' },
  { id: 'basic', label: 'mobile.cvBasic' },
  { id: 'note', label: 'mobile.cvNotes' },
] as const
export type SectionId = (typeof sections)[number]['id']
