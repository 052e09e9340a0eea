import { usePageLife } from '@/runtime/page'
import { keepParams } from '@/runtime/pages'
import type { Params } from '@/runtime/stack'
import type { PageName } from './routes'

export type { PageName }

/**
 * The parameters and the result of each page. A page declares them beside its entry in its area's `pages.ts`:
 *
 *     declare module '@/core/router/pages' {
 *       interface Pages {
 *         selectMember: { params: { shopId: Id }; answer: Customer }
 *       }
 *     }
 *
 * It is opened by `const customer = await router.ask('selectMember', { shopId })`, or by `router.push` if its result doesn't
 * matter. The page itself calls `usePageParams<'selectMember'>()` and closes with `router.answer('selectMember', customer)`.
 */
export interface Pages {}

/** Fails to compile if a page is declared that isn't in the route table. */
type Declared<Name extends PageName = keyof Pages> = Name extends keyof Pages ? Pages[Name] : unknown

export type ParamsOf<Name extends PageName> = Declared<Name> extends { params: infer Given extends object } ? Given : Record<string, never>
export type AnswerOf<Name extends PageName> = Declared<Name> extends { answer: infer Answer } ? Answer : Params

/** The names of the parameters that a page can't open without. */
export type NeededBy<Name extends PageName> = {
  [Param in keyof ParamsOf<Name>]-?: Record<never, never> extends Pick<ParamsOf<Name>, Param> ? never : Param & string
}[keyof ParamsOf<Name>]

/** The pages that open without parameters. */
export type FreePage = { [Name in PageName]: [NeededBy<Name>] extends [never] ? Name : never }[PageName]

/** A page to open, with its parameters. */
export type Opening =
  | { name: FreePage; params?: undefined }
  | { [Name in PageName]: { name: Name; params: ParamsOf<Name> } }[PageName]

/** The arguments after a page's name: its parameters, which may be left out if it needs none. */
export type Given<Name extends PageName> = Name extends FreePage ? [params?: ParamsOf<Name>] : [params: ParamsOf<Name>]

/**
 * Returns the page's parameters with their declared types, whether they come from an address, a push notification or a call:
 * `const { shopId } = usePageParams<'selectMember'>()`
 */
export const usePageParams = <Name extends PageName>() => (usePageLife()?.page.params ?? {}) as ParamsOf<Name>

/**
 * Changes what a reload opens the page with, such as the day that is shown:
 *
 *     const keep = useKeptParams<'appointment'>()
 *     watch(day, now => keep({ reservationTime: now }))
 */
export function useKeptParams<Name extends PageName>() {
  const page = usePageLife()?.page
  return (params: Partial<ParamsOf<Name>>) => void (page && keepParams(page, params))
}
