import type { Accounts } from '../sign-in/accounts'
import { aiTextsOf, type Writing } from './ai-texts'
import { fillLibrary } from './demo-scripts'

export const createWecomToolControls = ({ accounts }: { accounts: Accounts }) => ({
  /** Sets how the simulated AI writes the next text. Later texts are written as usual. */
  prepareAiText({ mobile, ...next }: { mobile: string; text?: string } & Partial<Writing>) {
    aiTextsOf(accounts.find(mobile).posts[0].salon).next = next
  },

  fillScriptLibrary: ({ mobile, count }: { mobile: string; count: number }) => fillLibrary(accounts.find(mobile).posts[0].salon, count),
})
