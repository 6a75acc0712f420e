const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');
const { FileStore } = require('@expo/metro/metro-cache');

// On a phone, diagrams are drawn in a page of their own, which can't find its script when that is cut into parts.
const isPhoneBuild = process.argv.some((word) => ['export:embed', 'ios', 'android'].includes(word));
if (isPhoneBuild && !process.argv.includes('web')) process.env.EXPO_NO_BUNDLE_SPLITTING = '1';

const config = getDefaultConfig(__dirname);

// A module runs when something of it is first used, which halves what runs before the first screen stands.
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (...given) => {
  const { transform, ...options } = (await getTransformOptions?.(...given)) ?? {};
  return { ...options, transform: { ...transform, inlineRequires: true } };
};

// Built files remember where their project lies, so two checkouts must not share one cache.
config.cacheStores = [new FileStore({ root: path.join(__dirname, 'node_modules/.cache/metro') })];

// Release builds carry the settings in their built files: with other settings these must be built anew.
config.cacheVersion = JSON.stringify(Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_')).sort());

module.exports = config;
