import type { LoginContent } from '../records/sign-in'
import { text } from '../request/shape'
import type { StorageWrapper } from '../storage'

/**
 * Returns functions that read and write the stored tokens and the user's mobile number. Read these values each time you need them, because
 * another tab may have changed them.
 */
export function createTokens(db: StorageWrapper) {
  const read = (key: string) => db.getItem(key, text) ?? ''
  return {
    /** Returns the access token, or an empty text if it is missing or has expired. */
    access: () => read('qyr_business_token'),
    refresh: () => read('qyr_business_refresh_token'),
    /** Returns the mobile number that the user has signed in with, or an empty text if the user has signed in without one. */
    mobile: () => read('qyr_business_mobile'),

    store({ access_token, refresh_token, expires_in }: Partial<LoginContent['jwt']>, mobile?: string) {
      db.setItem('qyr_business_token', access_token, expires_in)
      if (!mobile) return
      const longer = expires_in && 100 * expires_in
      db.setItem('qyr_business_refresh_token', refresh_token, longer)
      db.setItem('qyr_business_mobile', mobile, longer)
    },
  }
}

export type Tokens = ReturnType<typeof createTokens>
