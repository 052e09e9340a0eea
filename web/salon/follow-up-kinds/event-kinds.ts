/*
 * Finds the texts, sort options and rules for an event by its type.
 */
import type { EventType } from '@/core/records/event'
import { birthdayEvent } from './birthday'
import type { EventKind } from './event-kind'
import { expiringBenefitsEvent } from './expiring-benefits'
import { expiringGradeEvent } from './expiring-grade'
import { longAbsenceEvent } from './long-absence'
import { lowBenefitsEvent } from './low-benefits'
import { reviewEvent } from './review'

/**
 * `Record` makes the compiler demand an entry for every `EventType`, so a new type can't be left
 * without a kind.
 */
export const eventKinds: Record<EventType, EventKind> = {
  SERVICE: longAbsenceEvent,
  BIRTH: birthdayEvent,
  RIGHTS: lowBenefitsEvent,
  RIGHTS_REMIND: expiringBenefitsEvent,
  ASSESSMENT: reviewEvent,
  GRADE_REMIND: expiringGradeEvent,
}
