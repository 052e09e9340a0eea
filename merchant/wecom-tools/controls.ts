import type { Accounts } from '../sign-in/accounts'
import { aiTextsOf, type Writing } from './ai-texts'
import { fillLibrary } from './demo-scripts'

export const createWecomToolControls = ({ accounts }: { accounts: Accounts }) => ({
  /** How the AI writes the next text for an employee's merchant: with these words, at this speed, or only half of it. */
  prepareAiText({ mobile, ...next }: { mobile: string; text?: string } & Partial<Writing>) {
    aiTextsOf(accounts.find(mobile).posts[0].salon).next = next
  },

  /** Adds scripts to the library of an employee's merchant until there are `count`. */
  fillScriptLibrary: ({ mobile, count }: { mobile: string; count: number }) => fillLibrary(accounts.find(mobile).posts[0].salon, count),
})
