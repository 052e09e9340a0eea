import { createHash, createPrivateKey, createPublicKey, generateKeyPairSync, sign } from 'node:crypto'
import { strToU8, zipSync } from 'fflate'

export function createKeys() {
  const { privateKey, publicKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  return {
    privateKey: privateKey.export({ type: 'pkcs8', format: 'der' }).toString('base64'),
    publicKey: publicKey.export({ type: 'spki', format: 'der' }).toString('base64'),
  }
}

function readKey(text) {
  const key = createPrivateKey({ key: Buffer.from(text, 'base64'), type: 'pkcs8', format: 'der' })
  if (key.asymmetricKeyDetails.namedCurve !== 'prime256v1') throw new Error('Packages are signed with a P-256 key')
  return key
}

/** Both keys are base64 text. */
export const derivePublicKey = key => createPublicKey(readKey(key)).export({ type: 'spki', format: 'der' }).toString('base64')

export function addFileList(files) {
  const lines = Object.entries(files).map(([path, content]) => `${createHash('sha256').update(content).digest('hex')}  ${path}\n`)
  return { ...files, 'Files.txt': strToU8(lines.join('')) }
}

export function signFiles(files, privateKey) {
  const listed = addFileList(files)
  const signature = sign('sha256', listed['Files.txt'], { key: readKey(privateKey), dsaEncoding: 'ieee-p1363' })
  return { ...listed, 'Files.sig': strToU8(signature.toString('base64')) }
}

export const createArchive = (directory, files) =>
  zipSync(Object.fromEntries(Object.entries(files).map(([path, content]) => [`${directory}/${path}`, content])))
