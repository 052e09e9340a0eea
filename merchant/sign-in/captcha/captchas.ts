import { randomUUID } from 'node:crypto'
import type { EpochMs } from '@/core/wire'
import { Refusal } from '../../replies'
import { minute } from '../../salon/time'
import { makePuzzle } from './puzzle'

/**
 * Highest distance between the puzzle's piece and its place at which the puzzle counts as solved, as a share of the slider's length.
 */
const tolerance = 0.02
/** Time for which a captcha can be solved, and then for which its proof is valid. */
const life = 2 * minute

export type Captchas = ReturnType<typeof createCaptchas>

/**
 * Creates the store of captchas, which users solve before a text message is sent. Each captcha can be tried once, and each solved one
 * allows one text message.
 */
export function createCaptchas() {
  const puzzles = new Map<string, { place: number; until: EpochMs }>()
  const proofs = new Map<string, { until: EpochMs }>()

  function takeEntry<Kept extends { until: EpochMs }>(kept: Map<string, Kept>, key: unknown) {
    const entry = kept.get(String(key))
    kept.delete(String(key))
    return entry && entry.until > Date.now() ? entry : undefined
  }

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

    /** Returns a proof that the captcha was solved, which `spend` accepts once. */
    check(token: unknown, place: unknown) {
      const puzzle = takeEntry(puzzles, token)
      if (!puzzle) throw new Refusal('CAPTCHA_EXPIRED', '验证已过期，请重试')
      if (!(Math.abs(Number(place) - puzzle.place) <= tolerance)) throw new Refusal('CAPTCHA_FAIL', '拼图位置不对，请重试')
      return keepEntry(proofs, {})
    },

    spend(proof: unknown) {
      if (!takeEntry(proofs, proof)) throw new Refusal('CAPTCHA_EXPIRED', '请先完成验证')
    },

    /** For tests: returns where the piece of a captcha belongs, or `undefined` if the captcha was already tried. */
    solve: (token: string) => puzzles.get(token)?.place,
  }
}
