import { randomUUID } from 'node:crypto'
import type { EpochMs } from '@/core/wire'
import { Refusal } from '../../replies'
import { minute } from '../../salon/time'
import { makePuzzle } from './puzzle'

/** How far from its place the puzzle's piece may be put, as a share of the slider's length. */
const tolerance = 0.02
const life = 2 * minute

export type Captchas = ReturnType<typeof createCaptchas>

/** Creates the store of captchas. A captcha can be tried once, and a solved one is valid for one text message. */
export function createCaptchas() {
  const puzzles = new Map<string, { place: number; until: EpochMs }>()
  const proofs = new Map<string, { until: EpochMs }>()

  /** Removes an entry and returns it, or `undefined` if it has expired. */
  function takeEntry<Kept extends { until: EpochMs }>(kept: Map<string, Kept>, key: unknown) {
    const entry = kept.get(String(key))
    kept.delete(String(key))
    return entry && entry.until > Date.now() ? entry : undefined
  }

  /** Stores an entry for some minutes and returns its new key. Deletes expired ones. */
  function keepEntry<Kept extends object>(kept: Map<string, Kept & { until: EpochMs }>, entry: Kept) {
    const now = Date.now()
    for (const [key, { until }] of kept) if (until < now) kept.delete(key)
    const key = randomUUID()
    kept.set(key, { ...entry, until: now + life })
    return key
  }

  return {
    give() {
      const { place, ...pictures } = makePuzzle()
      return { token: keepEntry(puzzles, { place }), ...pictures }
    },

    /** Checks where the user has put the piece. Returns a proof that the captcha was solved. */
    check(token: unknown, place: unknown) {
      const puzzle = takeEntry(puzzles, token)
      if (!puzzle) throw new Refusal('CAPTCHA_EXPIRED', '验证已过期，请重试')
      if (!(Math.abs(Number(place) - puzzle.place) <= tolerance)) throw new Refusal('CAPTCHA_FAIL', '拼图位置不对，请重试')
      return keepEntry(proofs, {})
    },

    /** Uses up the proof of a solved captcha. Refuses the request if the proof is invalid. */
    spend(proof: unknown) {
      if (!takeEntry(proofs, proof)) throw new Refusal('CAPTCHA_EXPIRED', '请先完成验证')
    },

    /** Returns where the piece of a puzzle belongs, for tests. */
    solve: (token: string) => puzzles.get(token)?.place,
  }
}
