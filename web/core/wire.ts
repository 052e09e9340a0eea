declare const unit: unique symbol
/** An amount in fen, a hundredth of a yuan. */
export type Fen = number & { readonly [unit]?: 'fen' }
/** An amount in yuan. `fenToYuan` and `yuanToFen` convert between the two units. */
export type Yuan = number & { readonly [unit]?: 'yuan' }
/** A number in hundredths: 250 stands for 2.5. */
export type Hundredths = number
export type EpochMs = number
export type YesNo = 'Y' | 'N'
export type Id = number
/** A picture: either its path on the image server or a complete address. `toImageUrl` returns the address of both. */
export type ImagePath = string
/** Several values in one text, separated by commas: "3,5". */
export type CommaSeparated = string
/** Several texts, either as a list or as the JSON text of a list. `readTexts` reads both. */
export type Texts = string[] | string

/** The page of a list to load; the first page is number 1. */
export interface Paging {
  pageNum: number
  pageSize: number
}

export interface Reply<Content = unknown> {
  /** "SUCCESS", or the code of an error, which `message` explains. */
  code: string
  message?: string
  content: Content
  count?: number
  success?: boolean
  timestamp?: EpochMs
  /** The id of a request that has changed something. It confirms that the server recognises repetitions of this request. */
  requestId?: string
  /** The newest version of each part of the merchant's configuration. */
  metaTs?: Record<string, number>
}
