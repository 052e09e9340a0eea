import { randomBytes } from 'node:crypto'
import type { Account } from '../sign-in/accounts'

export type Codes = ReturnType<typeof createCodes>

/** Codes that employees scan: devices that wait for a sign-in, and what mini-program codes say. */
export function createCodes() {
  const devices = new Map<string, Account | undefined>()
  const scenes = new Map<string, string>()

  return {
    /** Adds a device that waits for a user to sign it in, and returns the id in its code. */
    addDevice() {
      const uuid = randomBytes(8).toString('hex')
      devices.set(uuid, undefined)
      return uuid
    },

    isKnown: (uuid: unknown) => devices.has(String(uuid)),
    /** The user who is signed in on the device. */
    userOf: (uuid: string) => devices.get(uuid),
    signIn: (uuid: string, account: Account) => void devices.set(uuid, account),

    /** Returns the code by which a mini program finds this text, since its own codes can't hold long ones. */
    shorten(text: string) {
      const code = randomBytes(4).toString('hex')
      scenes.set(code, text)
      return code
    },
    lookUp: (code: string) => scenes.get(code),
  }
}
