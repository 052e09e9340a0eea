/*
 * Puts together random names from lists of single characters: a family name, then one or two
 * characters that depend on the gender.
 */
import type { Random } from './random'

const familyNames = [
  ...'王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗梁宋郑谢韩唐冯于董萧程曹袁邓许傅沈曾彭吕苏卢蒋蔡贾丁魏薛叶阎余潘杜戴夏钟汪田任姜范方石姚谭廖邹熊金陆郝孔白崔康毛邱秦江史顾侯邵孟',
]
/**
 * Half of the draws use only these twelve, which the other half can also return.
 */
const commonFamilyNames = familyNames.slice(0, 12)
const firstParts = [...'雅思佳梦诗晓欣雨若静婉心语紫怡嘉子艺可美丽秀慧淑玉春海小文月明清书安宁凤彩素惠']
const lastParts = [...'婷琪妍怡涵洁莹琳娜雯萱瑶倩颖璇彤芸蕾敏燕红霞芳娟英华珍梅兰玲玉萍芬君菲云霏']
const menParts = [...'伟强磊军洋勇杰涛明超辉刚平俊鹏飞宇浩凯健']

/** Returns a random Chinese name. Names can repeat. */
export function makeName(random: Random, gender: 'F' | 'M') {
  const family = random.pick(random.chance(0.5) ? commonFamilyNames : familyNames)
  if (gender === 'M') return family + (random.chance(0.4) ? random.pick(firstParts) : '') + random.pick(menParts)
  if (random.chance(0.15)) return family + random.pick(lastParts)
  const first = random.pick(firstParts)
  const last = random.pick(lastParts)
  // Some characters, such as 怡, are in both lists and would otherwise be doubled.
  return family + first + (first === last ? '' : last)
}
