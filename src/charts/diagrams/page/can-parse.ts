/** The drawing engine asks this about each link. Web views of older systems lack it. */
URL.canParse ??= (address, base) => {
  try {
    return Boolean(new URL(address, base));
  } catch {
    return false;
  }
};
