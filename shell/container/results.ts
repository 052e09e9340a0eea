import type { PhoneError } from '../phone-kit/phone'

export interface BridgeResult {
  errCode: string
  errMsg: string
  data?: unknown
}

export const ResultCode = {
  SUCCESS: { code: '0', message: 'success' },
  NO_APPID: { code: 'err-no_appid', message: 'no appid' },
} as const

export const makeSuccess = (payload?: unknown): BridgeResult => ({
  errCode: '0',
  errMsg: 'success',
  ...(payload !== undefined && { data: payload }),
})

export const makeErr = (code: string, message: string): BridgeResult => ({ errCode: code, errMsg: message })

type AnyError = Partial<PhoneError> & { msg?: string }

const toNonEmptyText = (value: unknown) => (value === undefined || value === null || value === '' ? undefined : String(value))

export function errCode(error: AnyError | undefined) {
  return toNonEmptyText(error?.code) ?? toNonEmptyText(error?.errCode) ?? 'undefined_err_code'
}

export function errMsg(error: AnyError | string | undefined) {
  if (typeof error === 'string') return error
  return toNonEmptyText(error?.message) ?? toNonEmptyText(error?.msg) ?? toNonEmptyText(error?.errMsg) ?? ''
}

export class ShellError extends Error {
  constructor(
    public code: string,
    message: string,
  ) {
    super(message)
  }
}
