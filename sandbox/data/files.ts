/** Uploaded files, by the id in their address. */
export const storedFiles = new Map<string, { type: string; bytes: Buffer }>()
