/**
 * Demo tags for WeCom contacts and the groups they belong to.
 */
export const weComTagGroup = [
  { weGroupId: 'et_relation', weGroupName: '关系' },
  { weGroupId: 'et_interest', weGroupName: '关注点' },
]
/**
 * Ids follow the position, from "et_1" to "et_8", so new tags belong at the end.
 */
export const weComTag = [
  ['et_relation', '老顾客'],
  ['et_relation', '朋友圈活跃'],
  ['et_relation', '周末联系'],
  ['et_relation', '推荐过朋友'],
  ['et_interest', '价格敏感'],
  ['et_interest', '敏感肌'],
  ['et_interest', '抗衰'],
  ['et_interest', '身体护理'],
].map(([weGroupId, weTagName], index) => ({ weTagId: `et_${index + 1}`, weTagName, weGroupId }))
