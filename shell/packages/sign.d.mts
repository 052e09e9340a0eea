type FileContents = Record<string, Uint8Array<ArrayBuffer>>

export function createKeys(): { privateKey: string; publicKey: string }
export function derivePublicKey(privateKey: string): string
export function addFileList(files: FileContents): FileContents
export function signFiles(files: FileContents, privateKey: string): FileContents
export function createArchive(directory: string, files: FileContents): Uint8Array<ArrayBuffer>
