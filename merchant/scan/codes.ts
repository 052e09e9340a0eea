import { randomBytes } from 'node:crypto'
import type { Account } from '../sign-in/accounts'

export type Codes = ReturnType<typeof createCodes>

/**
 * Creates the store of devices on which users can sign in by scanning the device's code, and of short codes that stand for a longer
 * text.
 */
export function createCodes() {
  const devices = new Map<string, Account | undefined>()
  const scenes = new Map<string, string>()

  return {
    /** Adds a device on which a user can sign in with the app. Returns the id that the device's code has to contain. */
    addDevice() {
      const uuid = randomBytes(8).toString('hex')
      devices.set(uuid, undefined)
      return uuid
    },

    isKnown: (uuid: unknown) => devices.has(String(uuid)),
    userOf: (uuid: string) => devices.get(uuid),
    signIn: (uuid: string, account: Account) => void devices.set(uuid, account),

    /** Stores a text and returns a short key for `lookUp`, because the codes of mini programs can't contain long texts. */
    shorten(text: string) {
      const code = randomBytes(4).toString('hex')
      scenes.set(code, text)
      return code
    },
    lookUp: (code: string) => scenes.get(code),
  }
}
