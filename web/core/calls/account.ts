import { read } from '../request/calls'
import type { AccountMerchant } from '../wire'

/** The merchants and roles of an account, by its mobile. The code also says whether there is one, and a password to it. */
export const getAccountByMobile = read<string, AccountMerchant[]>('GET /account/:mobile', { not_token: true })
