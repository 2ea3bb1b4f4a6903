export interface FileFilter {
  file_type: string
  source: string
  parse_status: string
}

export const noFilter: FileFilter = { file_type: '', source: '', parse_status: '' }
