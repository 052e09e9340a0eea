type FileContents = Record<string, Uint8Array<ArrayBuffer>>

export function makeKeys(): { privateKey: string; publicKey: string }
export function publicKeyOf(privateKey: string): string
export function signFiles(files: FileContents, privateKey: string): FileContents
export function archiveOf(directory: string, files: FileContents): Uint8Array<ArrayBuffer>
