import type { LoginContent } from '../records/sign-in'
import type { StorageWrapper } from '../storage'

/** The session as it lies on the phone, shared by all tabs: read it each time, another tab may have changed it. */
export function createTokens(db: StorageWrapper) {
  const read = (key: string) => db.getItem<string>(key) || ''
  return {
    access: () => read('qyr_business_token'),
    refresh: () => read('qyr_business_refresh_token'),
    mobile: () => read('qyr_business_mobile'),

    /**
     * What renews the session, and the mobile by which the person is known, outlive the access token a hundredfold. Who
     * comes by another way than her mobile has neither.
     */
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
