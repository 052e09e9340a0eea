import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const derive = promisify(scrypt) as (password: string, salt: Buffer, length: number) => Promise<Buffer>
const keyLength = 32

export interface HashedPassword {
  salt: Buffer
  key: Buffer
}

export async function hashPassword(password: string): Promise<HashedPassword> {
  const salt = randomBytes(16)
  return { salt, key: await derive(password, salt, keyLength) }
}

export async function isPassword(typed: string, { salt, key }: HashedPassword) {
  return timingSafeEqual(await derive(typed, salt, keyLength), key)
}

/** Whether a new password is allowed. The app has the same rule in `web/account/password/reset.ts`. */
export function isStrongEnough(password: string) {
  const kinds = [/\d/, /[a-z]/i, /[^\da-z]/i].filter(kind => kind.test(password))
  return password.length >= 6 && password.length <= 16 && kinds.length >= 2
}
