/** Basic types of the merchant's records. The records are in `records/`, one file per subject. */

declare const unit: unique symbol
/** An amount in hundredths of a yuan, as the server sends and expects it. */
export type Fen = number & { readonly [unit]?: 'fen' }
/** Yuan, as amounts are shown. `fenToYuan` and `yuanToFen` lead from one to the other. */
export type Yuan = number & { readonly [unit]?: 'yuan' }
export type EpochMs = number
export type YesNo = 'Y' | 'N'
export type Id = number
/** Texts, as a list or as that list's JSON text: `readTexts` takes both. */
export type Texts = string[] | string

/** The body of every answer; `code` "SUCCESS" means success, any other word a refusal that `message` explains. */
export interface Reply<Content = unknown> {
  code: string
  message?: string
  content: Content
  count?: number
  success?: boolean
  /** When the server answered. */
  timestamp?: EpochMs
  /** Version stamps of the merchant's configuration, by model. */
  metaTs?: Record<string, number>
}
