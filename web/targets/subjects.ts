import type { Subject } from '@/core/changes'

/** Pages with targets reload when records of these subjects change. */
export const targetSubjects: Subject[] = ['target', 'bill', 'customer', 'plan']
