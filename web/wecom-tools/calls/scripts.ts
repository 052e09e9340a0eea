import {
  couponActivity,
  material,
  script,
  scriptGroup,
  type CouponActivity,
  type Material,
  type Script,
  type ScriptGroup,
  type ScriptPartKind,
} from '../records/script'
import { read, write } from '@/core/request/calls'
import { list } from '@/core/request/shape'
import type { Id, Paging } from '@/core/wire'

/** Loads the groups of the prepared messages ("SPEECH"), or of the materials of one kind. */
export const getScriptGroups = read<{ type: 'SPEECH' | 'MATERIAL'; msgType?: ScriptPartKind }, ScriptGroup[]>(
  'GET /wecom/{merchantId}/chat_group',
  { returns: list(scriptGroup) },
)

interface PageOfGroup extends Paging {
  /** Number of the group. Empty for all groups. */
  groupNo: string
}
export const getScripts = read<PageOfGroup, Script[]>('GET /wecom/{merchantId}/chat_speech', { returns: list(script) })
export const getScript = read<Id, Script>('GET /wecom/{merchantId}/chat_speech/:id', { returns: script })
export const saveScript = write<Script, null>('POST /wecom/{merchantId}/chat_speech', { changes: 'script' })

export const getMaterials = read<PageOfGroup & { msgTypeList: ScriptPartKind; scene: 'WECOM' }, Material[]>(
  'GET /wecom/{merchantId}/chat_material',
  { returns: list(material) },
)
export const getMaterial = read<Id, Material>('GET /wecom/{merchantId}/chat_material/:id', { returns: material })

export const getCouponActivities = read<{ optType: 'queryAll' }, CouponActivity[]>('GET /mall/{merchantId}/coupon_activity', {
  returns: list(couponActivity),
})
