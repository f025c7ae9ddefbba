/*
 * Checks generateSvg by the exact text it writes. Each case passes through `written`, which wraps
 * a fragment in a root element and takes that root off the result again, so expectations hold only
 * the inner markup.
 */
import { expect, test } from 'vitest';
import { generateSvg } from './svg-engine.ts';

/**
 * The slice takes off `<svg>`, 5 signs, and `</svg>`, 6 signs. The root has no attributes, so
 * these lengths hold.
 */
const written = (inside: string): string =>
  new TextDecoder().decode(generateSvg({ svgContent: `<svg>${inside}</svg>` })).slice(5, -6);

test('a harmless drawing is written as it came', () => {
  const drawing =
    '<!-- 图 --><style><![CDATA[a > b { fill: url(#g) }]]></style><use href="#a" />\n<text x=\'1\'>甲 &amp; 乙</text>';
  expect(written(drawing)).toBe(drawing);
});

// Each pair is what goes in and what must come out. An unquoted attribute value keeps the tag from
// being recognised, so its "<" is escaped as text.
test.each([
  ['<script>alert(1)</script><g/>', '<g/>'],
  ['<x:script xmlns:x="http://www.w3.org/2000/svg">alert(1)</x:script>', ''],
  ['<foreignObject><iframe src="a"></iframe></foreignObject>', ''],
  ['<g onLoad="alert(1)" id="a"/>', '<g id="a"/>'],
  ['<g onload=alert(1)>', '&lt;g onload=alert(1)>'],
  ['<a xlink:href="&#106;avascript:alert(1)"/>', '<a/>'],
  ['<image href="https://a.example/a.png"/>', '<image/>'],
  ['<set attributeName="href" to="a"/>', '<set to="a"/>'],
  ['<g style="fill:\\75rl(//a.example)"/>', '<g/>'],
  ['<g fill="u\\72\r\nl(//a.example)"/>', '<g/>'],
  ['<style>a{fill:u\\72&#13;&#10;l(//a.example)}</style>', '<style></style>'],
  ['<style>a{fill:u<!-- -->rl( //a.example )}</style>', '<style>a{fill:none}</style>'],
  ['<g style="--a:url(data:image/png,1);filter:filter(\'//a.example\',blur(1px))"/>', '<g/>'],
  ['<style>@import "a.css";a{fill:url(//a.example)}</style>', '<style>a{fill:none}</style>'],
  ['<?xml-stylesheet href="a.xsl"?><text>A&B</text>', '<text>A&amp;B</text>'],
])('nothing runs or is fetched: %s', (given, safe) => {
  expect(written(given)).toBe(safe);
});
