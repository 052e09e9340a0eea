import { usePageLife } from '@/runtime/page'
import type { Params } from '@/runtime/stack'
import type { PageName } from './routes'

export type { PageName }

/**
 * What each page is opened with and what it hands back. A page declares itself beside its entry in its area's `pages.ts`;
 * one that doesn't takes any parameters:
 *
 *     declare module '@/core/router/pages' {
 *       interface Pages {
 *         selectMember: { params: { shopId: Id }; answer: Customer }
 *       }
 *     }
 *
 * Whoever opens it writes `const customer = await router.ask('selectMember', { shopId })`, or `router.push` when no answer
 * matters; the page itself reads `usePageParams<'selectMember'>()` and leaves with `router.answer('selectMember', customer)`.
 */
export interface Pages {}

/** Declaring a page that the route table doesn't know fails here. */
type Declared<Name extends PageName = keyof Pages> = Name extends keyof Pages ? Pages[Name] : unknown

export type ParamsOf<Name extends PageName> = Declared<Name> extends { params: infer Given extends object } ? Given : Params
export type AnswerOf<Name extends PageName> = Declared<Name> extends { answer: infer Answer } ? Answer : Params

/** Parameters may be left out where the page needs none. */
type Optional<Name extends PageName> = Partial<ParamsOf<Name>> extends ParamsOf<Name> ? true : false

/** A page to open, with what it is opened with. When only the tap tells which page, any parameters will do. */
export type Opening<Name extends PageName> = { name: Name } & (PageName extends Name
  ? { params?: object }
  : Optional<Name> extends true
    ? { params?: ParamsOf<Name> }
    : { params: ParamsOf<Name> })

export type Given<Name extends PageName> = Optional<Name> extends true ? [params?: ParamsOf<Name>] : [params: ParamsOf<Name>]

/** What going back tells the page that shows again: nothing but an empty record when the other was left without an answer. */
export type Handed<Name extends PageName> = Partial<AnswerOf<Name>>

type BackNews = {
  [From in PageName as `page_backForm_${From}`]: Handed<From>
} & {
  [To in PageName as `page_back_${To}`]: Handed<PageName>
}

declare module '@/runtime/bus' {
  interface BusEvents extends BackNews {
    /** A page was closed by going back: which one now shows, which one was left, and what it handed back. */
    page_backForm: { [From in PageName]: { to: PageName; from: From; params: Handed<From> } }[PageName]
  }
}

/** What the page was opened with: `const { shopId } = usePageParams<'selectMember'>()`. A reload keeps only what is plain. */
export function usePageParams<Name extends PageName>(): Partial<ParamsOf<Name>> {
  const page = usePageLife()?.page
  return { ...page?.query, ...page?.routeParams } as Partial<ParamsOf<Name>>
}
