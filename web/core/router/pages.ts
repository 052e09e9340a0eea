import { usePageLife } from '@/runtime/page'
import { closePage, keepParams } from '@/runtime/pages'
import type { Params } from '@/runtime/stack'
import type { PageName } from './routes'

export type { PageName }

/**
 * The parameters and the result of each page. They are declared in the area's `pages.ts`:
 *
 *     declare module '@/core/router/pages' {
 *       interface Pages {
 *         selectMember: { params: { shopId: Id }; answer: Customer }
 *       }
 *     }
 *
 * To open the page, call `const customer = await router.ask('selectMember', { shopId })`, or `router.push` if you don't need the
 * result. The page gets its parameters with `usePageParams<'selectMember'>()` and closes with the function that `useAnswer<'selectMember'>()` returns.
 */
export interface Pages {}

/** The entry of a page in `Pages`. The compiler reports entries for pages that aren't in the route table. */
type Declared<Name extends PageName = keyof Pages> = Name extends keyof Pages ? Pages[Name] : unknown

export type ParamsOf<Name extends PageName> = Declared<Name> extends { params: infer Given extends object } ? Given : Record<string, never>
export type AnswerOf<Name extends PageName> = Declared<Name> extends { answer: infer Answer } ? Answer : Params

/** Names of the parameters that are required for opening a page. */
export type NeededBy<Name extends PageName> = {
  [Param in keyof ParamsOf<Name>]-?: Record<never, never> extends Pick<ParamsOf<Name>, Param> ? never : Param & string
}[keyof ParamsOf<Name>]

export type FreePage = { [Name in PageName]: [NeededBy<Name>] extends [never] ? Name : never }[PageName]

export type Opening = { name: FreePage; params?: undefined } | { [Name in PageName]: { name: Name; params: ParamsOf<Name> } }[PageName]

/** The arguments that follow a page's name: its parameters. They can be left out if the page requires none. */
export type Given<Name extends PageName> = Name extends FreePage ? [params?: ParamsOf<Name>] : [params: ParamsOf<Name>]

/** Returns the parameters of the current page: `const { shopId } = usePageParams<'selectMember'>()` */
export const usePageParams = <Name extends PageName>() => (usePageLife()?.page.params ?? {}) as ParamsOf<Name>

/**
 * Returns a function that changes the parameters with which the page opens again after a reload, such as the selected
 * day:
 *
 *     const keep = useKeptParams<'appointment'>()
 *     watch(day, now => keep({ reservationTime: now }))
 */
export function useKeptParams<Name extends PageName>() {
  const page = usePageLife()?.page
  return (params: Partial<ParamsOf<Name>>) => void (page && keepParams(page, params))
}

/**
 * Returns a function that closes the component's page, with a result for the page that opened it. Pages that are open above the closed one
 * stay open:
 *
 *     const answer = useAnswer<'selectMember'>()
 *     useSave(saveCustomer, ({ content }) => answer(content))
 */
export function useAnswer<Name extends PageName>() {
  const page = usePageLife()?.page
  return async (answer?: AnswerOf<Name>) => void (page && (await closePage(page, answer)))
}
